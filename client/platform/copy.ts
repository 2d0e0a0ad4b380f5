import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Automatic logout': ['خروج خودکار', 'Otomatik çıkış'],
  'A visible Ririda page with focus counts as active, including reading and editing. Connected room calls keep the session active even when Ririda is in the background.':
    [
      'صفحه قابل مشاهده ریریدا که در فوکوس است، از جمله هنگام خواندن و ویرایش، فعال محسوب می‌شود. تماس متصل در اتاق، حتی وقتی ریریدا در پس‌زمینه است، نشست را فعال نگه می‌دارد.',
      'Görünür ve odakta olan bir Ririda sayfası, okurken ve düzenlerken de etkin sayılır. Bağlı oda görüşmeleri, Ririda arka planda olsa bile oturumu etkin tutar.',
    ],
  'Loading logout policy…': ['در حال بارگذاری سیاست خروج…', 'Çıkış politikası yükleniyor…'],
  'Could not load the logout policy.': ['سیاست خروج بارگذاری نشد.', 'Çıkış politikası yüklenemedi.'],
  'Could not save the logout policy.': ['سیاست خروج ذخیره نشد.', 'Çıkış politikası kaydedilemedi.'],
  'Logout policy saved.': ['سیاست خروج ذخیره شد.', 'Çıkış politikası kaydedildi.'],
  'Web inactivity': ['عدم فعالیت در وب', 'Web’de etkinsizlik'],
  'Web time unit': ['واحد زمان وب', 'Web zaman birimi'],
  'Mobile inactivity': ['عدم فعالیت در موبایل', 'Mobilde etkinsizlik'],
  'Mobile time unit': ['واحد زمان موبایل', 'Mobil zaman birimi'],
  'Save logout policy': ['ذخیره سیاست خروج', 'Çıkış politikasını kaydet'],
  'Use defaults': ['استفاده از پیش‌فرض‌ها', 'Varsayılanları kullan'],
  'The platform owner or a security operator can change this policy.': [
    'مالک پلتفرم یا مسئول امنیت می‌تواند این سیاست را تغییر دهد.',
    'Bu politikayı platform sahibi ya da bir güvenlik sorumlusu değiştirebilir.',
  ],
  'Applies to current and new sessions. A shorter limit can sign out sessions already inactive for that long. Attendance Online check reminders use their own settings.':
    [
      'برای نشست‌های فعلی و تازه اعمال می‌شود. محدودیت کوتاه‌تر می‌تواند نشست‌هایی را که همین مدت غیرفعال بوده‌اند ببندد. یادآوری‌های بررسی آنلاین بودن در حضور و غیاب تنظیمات خود را دارند.',
      'Şimdiki ve yeni oturumlar için geçerlidir. Daha kısa bir süre, o kadar zamandır etkin olmayan oturumları kapatabilir. Katılımdaki çevrimiçi denetimi hatırlatmalarının kendi ayarları vardır.',
    ],
  'Enter a time from one minute to 30 days.': [
    'زمانی از یک دقیقه تا ۳۰ روز وارد کنید.',
    'Bir dakika ile 30 gün arasında bir süre girin.',
  ],

  'Bug reports': ['گزارش خطاها', 'Hata raporları'],
  'Bug report': ['گزارش خطا', 'Hata raporu'],
  'Bug reports failed to load.': ['گزارش خطاها بارگذاری نشد.', 'Hata raporları yüklenemedi.'],
  'Loading bug reports…': ['در حال بارگذاری گزارش خطاها…', 'Hata raporları yükleniyor…'],
  'Crashes that people have met, with what their browser knew of them.': [
    'خطاهایی که افراد به آن‌ها برخورده‌اند، همراه با آنچه مرورگرشان می‌دانست.',
    'Kişilerin karşılaştığı çökmeler ve tarayıcılarının bunlar hakkında bildikleri.',
  ],
  'All reports': ['همهٔ گزارش‌ها', 'Tüm raporlar'],
  'Open reports': ['گزارش‌های باز', 'Açık raporlar'],
  'People affected': ['افراد درگیر', 'Etkilenen kişiler'],
  'Latest crash': ['آخرین خطا', 'Son çökme'],
  Unknown: ['نامشخص', 'Bilinmiyor'],
  Open: ['باز', 'Açık', 'of a report'],
  'In review': ['در حال بررسی', 'İnceleniyor'],
  Resolved: ['حل‌شده', 'Çözüldü'],
  Ignored: ['نادیده گرفته', 'Yok sayıldı'],
  'Search person, page, message, browser…': ['جستجوی فرد، صفحه، پیام، مرورگر…', 'Kişi, sayfa, mesaj, tarayıcı ara…'],
  '{0} of {1} reports': ['{0} از {1} گزارش', '{1} rapordan {0} tanesi'],
  Page: ['صفحه', 'Sayfa'],
  Browser: ['مرورگر', 'Tarayıcı'],
  'IP address': ['نشانی IP', 'IP adresi'],
  Happened: ['زمان رخداد', 'Zaman'],
  Actions: ['کارها', 'İşlemler'],
  View: ['مشاهده', 'Görüntüleme'],
  'No reports here': ['اینجا گزارشی نیست', 'Burada rapor yok'],
  'Nothing has crashed that fits. Choose another status, or search for something else.': [
    'خطایی با این مشخصات نیست. وضعیت دیگری انتخاب کنید یا چیز دیگری جستجو کنید.',
    'Buna uyan bir çökme yok. Başka bir durum seçin ya da başka bir şey arayın.',
  ],
  'The report was not changed': ['گزارش تغییر نکرد', 'Rapor değiştirilmedi'],
  'Not proven: the report came without a session': [
    'تأییدنشده: گزارش بدون نشست رسیده است',
    'Kanıtlanmadı: rapor oturum olmadan geldi',
  ],
  'Mark as in review': ['در حال بررسی است', 'İncelemeye al'],
  'Mark as resolved': ['حل شد', 'Çözüldü olarak işaretle'],
  Ignore: ['نادیده بگیر', 'Yok say'],
  Stack: ['ردپای خطا', 'Yığın izi'],
  'Component stack': ['ردپای اجزا', 'Bileşen izi'],
  Context: ['زمینه', 'Bağlam'],

  Hours: ['ساعت', 'Saat'],
  Days: ['روز', 'Gün'],
  Weeks: ['هفته', 'Hafta'],
})
