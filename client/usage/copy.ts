import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'AI Usage': ['مصرف هوش مصنوعی', 'Yapay zekâ kullanımı'],
  'How much the assistant may do for this workspace each month.': [
    'دستیار هر ماه چقدر می‌تواند برای این ورکاسپیس کار کند.',
    'Asistanın bu çalışma alanı için her ay ne kadar iş yapabileceği.',
  ],
  'Used this month': ['مصرف این ماه', 'Bu ay kullanılan'],
  'The assistant is available': ['دستیار در دسترس است', 'Asistan kullanılabilir'],
  'Each question, briefing, report and meeting of the assistant counts as one.': [
    'هر پرسش، گزارش روزانه، گزارش جلسه و حضور دستیار در جلسه یکی شمرده می‌شود.',
    'Asistanın yanıtladığı her soru, hazırladığı her brifing ve rapor, katıldığı her toplantı bir sayılır.',
  ],
  'Monthly limit': ['سقف ماهانه', 'Aylık sınır'],
  'Enter a whole number from 1 to {0}.': ['عدد صحیحی از ۱ تا {0} وارد کنید.', '1 ile {0} arasında bir tam sayı girin.'],
  'Reset this month’s usage?': ['مصرف این ماه صفر شود؟', 'Bu ayın kullanımı sıfırlansın mı?'],
  'Only the usage counter is cleared. Your limit and AI availability stay the same.': [
    'فقط شمارندهٔ مصرف پاک می‌شود. سقف شما و در دسترس بودن هوش مصنوعی تغییری نمی‌کند.',
    'Yalnızca kullanım sayacı temizlenir. Sınırınız ve yapay zekânın kullanılabilirliği aynı kalır.',
  ],
  'AI usage reset': ['مصرف هوش مصنوعی صفر شد', 'Yapay zekâ kullanımı sıfırlandı'],
  'Changes were not saved': ['تغییرات ذخیره نشد', 'Değişiklikler kaydedilmedi'],

  'Your panel does not let us in any more. Enter its credentials again.': [
    'پنل شما دیگر اجازهٔ ورود نمی‌دهد. اطلاعات ورود آن را دوباره وارد کنید.',
    'SMS panelinize girilemiyor. Giriş bilgilerini yeniden girin.',
  ],
  'Usage of this workspace': ['مصرف این ورکاسپیس', 'Bu çalışma alanının kullanımı'],
  'No limit set': ['بدون سقف', 'Sınır belirlenmedi'],
  Automations: ['اتوماسیون‌ها', 'Otomasyonlar'],
  '1 automation rule is active in this workspace.': [
    '۱ قاعدهٔ اتوماسیون در این ورکاسپیس فعال است.',
    'Bu çalışma alanında 1 otomasyon kuralı etkin.',
  ],
  '{0} automation rules are active in this workspace.': [
    '{0} قاعدهٔ اتوماسیون در این ورکاسپیس فعال است.',
    'Bu çalışma alanında {0} otomasyon kuralı etkin.',
  ],
  '1 form is published or saved in this workspace.': [
    '۱ فرم در این ورکاسپیس منتشر یا ذخیره شده است.',
    'Bu çalışma alanında 1 form yayımlandı veya kaydedildi.',
  ],
  '{0} forms are published or saved in this workspace.': [
    '{0} فرم در این ورکاسپیس منتشر یا ذخیره شده است.',
    'Bu çalışma alanında {0} form yayımlandı veya kaydedildi.',
  ],
  Clips: ['کلیپ‌ها', 'Klipler'],
  '1 clip is stored in the shared library.': [
    '۱ کلیپ در کتابخانهٔ مشترک نگهداری می‌شود.',
    'Ortak kitaplıkta 1 klip saklanıyor.',
  ],
  '{0} clips are stored in the shared library.': [
    '{0} کلیپ در کتابخانهٔ مشترک نگهداری می‌شود.',
    'Ortak kitaplıkta {0} klip saklanıyor.',
  ],
  'Monthly SMS parts': ['بخش‌های پیامک ماهانه', 'Aylık SMS parçaları'],
  'Usage is shared by this workspace. Each part sent to each recipient counts separately; longer messages use more parts.':
    [
      'مصرف میان همهٔ این ورکاسپیس مشترک است. هر بخش برای هر گیرنده جدا شمرده می‌شود؛ پیام‌های بلندتر بخش‌های بیشتری دارند.',
      'Kullanım bu çalışma alanında ortaktır. Her alıcıya giden her parça ayrı sayılır; uzun mesajlar daha çok parça kullanır.',
    ],
  'Refresh SMS usage': ['تازه‌سازی مصرف پیامک', 'SMS kullanımını yenile'],
  'Remaining parts': ['بخش‌های باقی‌مانده', 'Kalan parçalar'],
  'Accepted parts': ['بخش‌های پذیرفته‌شده', 'Kabul edilen parçalar'],
  'Reserved parts': ['بخش‌های رزروشده', 'Ayrılan parçalar'],
  'Messages accepted': ['پیام‌های پذیرفته‌شده', 'Kabul edilen mesajlar'],
  'Allowance resets': ['شروع دوبارهٔ سهمیه', 'Kota yenilenme tarihi'],
  'Monthly allowance reached. SMS notifications resume when the allowance resets or is increased.': [
    'سهمیهٔ ماهانه تمام شده است. اعلان‌های پیامکی با شروع دوباره یا افزایش سهمیه از سر گرفته می‌شوند.',
    'Aylık kotaya ulaşıldı. SMS bildirimleri kota yenilenince veya artırılınca sürer.',
  ],
  'Loading SMS usage…': ['در حال بارگذاری مصرف پیامک…', 'SMS kullanımı yükleniyor…'],
  'Billing access is required to view SMS usage.': [
    'برای دیدن مصرف پیامک دسترسی مالی لازم است.',
    'SMS kullanımını görmek için faturalama izniniz olmalı.',
  ],
  'SMS usage could not be loaded. Use Refresh to try again.': [
    'مصرف پیامک بارگذاری نشد. برای تلاش دوباره تازه‌سازی کنید.',
    'SMS kullanımı yüklenemedi. Yeniden denemek için yenileyin.',
  ],

  'Workspace SMS panel': ['پنل پیامک ورکاسپیس', 'Çalışma alanı SMS paneli'],
  'Use the platform panel, or connect your own paid panel for workspace notifications. The same monthly allowance applies. Verification only reads available sender lines; it sends no SMS.':
    [
      'از پنل پلتفرم استفاده کنید، یا پنل پولی خودتان را برای اعلان‌های ورکاسپیس وصل کنید. همان سهمیهٔ ماهانه برقرار است. تأیید فقط خطوط ارسال موجود را می‌خواند و پیامکی نمی‌فرستد.',
      'Ririda’nın SMS panelini kullanın veya kendi ücretli panelinizi bağlayın. Aylık sınır ikisinde de aynıdır. Kontrol sırasında SMS gönderilmez.',
    ],
  'Your verified panel is active.': ['پنل تأییدشدهٔ شما فعال است.', 'Doğrulanmış paneliniz etkin.'],
  'Using the platform panel.': ['پنل پلتفرم در حال استفاده است.', 'Platformun paneli kullanılıyor.'],
  'No text messages are sent until you choose a panel of your own.': [
    'تا پنلی از آنِ خودتان انتخاب نکنید، پیامکی فرستاده نمی‌شود.',
    'Kendi panelinizi seçene kadar SMS gönderilmez.',
  ],
  Panel: ['پنل', 'Panel'],
  'Connect or replace credentials': ['اتصال یا تعویض اطلاعات ورود', 'Giriş bilgilerini gir veya değiştir'],
  'SMS provider': ['ارائه‌دهندهٔ پیامک', 'SMS sağlayıcısı'],
  Username: ['نام کاربری', 'Kullanıcı adı'],
  'API password': ['رمز API', 'API şifresi'],
  'Verify connection': ['بررسی اتصال', 'Bağlantıyı kontrol et'],
  'Sender line': ['خط ارسال', 'Gönderici hattı'],
  'Choose sender line': ['انتخاب خط ارسال', 'Gönderici hattı seçin'],
  'Use this panel': ['استفاده از این پنل', 'Bu paneli kullan'],
  'Send no text messages': ['پیامکی نفرست', 'SMS gönderme'],
  'Use platform panel': ['استفاده از پنل پلتفرم', 'Platform panelini kullan'],

  'Service incident contacts': ['چه کسانی از قطعی باخبر شوند', 'Kesintide haber verilecek kişiler'],
  'The owner receives published service updates. Choose up to two verified workspace members to receive them too.': [
    'مالک خبرهای منتشرشدهٔ سرویس را دریافت می‌کند. تا دو عضو تأییدشدهٔ ورکاسپیس را انتخاب کنید تا آن‌ها هم دریافت کنند.',
    'Yayımlanan hizmet güncellemelerini çalışma alanının sahibi alır. Onların da alması için en fazla iki doğrulanmış üye seçin.',
  ],
  'Reload contacts': ['بارگذاری دوبارهٔ افراد', 'Kişileri yeniden yükle'],
  'Service incident contacts saved.': ['ذخیره شد.', 'Kaydedildi.'],
  'Workspace owner': ['مالک ورکاسپیس', 'Çalışma alanı sahibi'],
  'Additional incident contacts': ['افراد مطلع دیگر', 'Haber verilecek diğer kişiler'],
  'Select verified members': ['انتخاب اعضای تأییدشده', 'Doğrulanmış üyeleri seçin'],
  'No eligible members found': ['عضو واجد شرایطی پیدا نشد', 'Uygun kimse yok'],
  'Verified workspace members': ['اعضای تأییدشدهٔ ورکاسپیس', 'Doğrulanmış çalışma alanı üyeleri'],
  'Search name or email…': ['جستجوی نام یا ایمیل…', 'Ad veya e-posta ara…'],
  'Save contacts': ['ذخیرهٔ افراد', 'Kişileri kaydet'],
})
