import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'New ticket': ['درخواست جدید', 'Yeni talep'],
  'SMS panels': ['پنل‌های پیامک', 'SMS panelleri'],
  'Workspace providers and permitted senders, connected to the same customer conversations.': [
    'ارائه‌دهنده‌ها و خطوط مجاز ورکاسپیس، متصل به همان گفتگوهای مشتریان.',
    'Çalışma alanının sağlayıcıları ve izinli hatları, aynı müşteri sohbetlerine bağlı.',
  ],
  'Connect panel': ['اتصال پنل', 'Panel bağla'],
  'No panels available': ['پنلی موجود نیست', 'Panel yok'],
  'A connection manager can connect, verify and enable the workspace’s account.': [
    'مدیر اتصال‌ها می‌تواند حساب ورکاسپیس را وصل، تأیید و فعال کند.',
    'Bağlantı yöneticisi çalışma alanının hesabını bağlayabilir, doğrulayabilir ve açabilir.',
  ],
  'Sending enabled': ['ارسال فعال', 'Gönderim açık'],
  'Sending disabled': ['ارسال غیرفعال', 'Gönderim kapalı'],
  'Receiving enabled': ['دریافت فعال', 'Alım açık'],
  'Receiving disabled': ['دریافت غیرفعال', 'Alım kapalı'],
  Verified: ['تأیید شده', 'Doğrulandı'],
  'Needs verification': ['نیازمند تأیید', 'Doğrulama gerekiyor'],
  'Balance at verification': ['موجودی هنگام تأیید', 'Doğrulama anındaki bakiye'],
  'The provider does not let us in any more. Enter what opens the account again.': [
    'ارائه‌دهنده دیگر اجازهٔ ورود نمی‌دهد. اطلاعات ورود به حساب را دوباره وارد کنید.',
    'Sağlayıcı artık girişe izin vermiyor. Hesabı açan bilgileri yeniden girin.',
  ],
  'The provider does not answer at the moment. We go on trying.': [
    'ارائه‌دهنده اکنون پاسخ نمی‌دهد. همچنان تلاش می‌کنیم.',
    'Sağlayıcı şu anda yanıt vermiyor. Denemeyi sürdürüyoruz.',
  ],
  'Receiving has paused: whoever had allowed it does not look after the panels any more. Turn it on again.': [
    'دریافت متوقف شده است: کسی که اجازه داده بود دیگر پنل‌ها را مدیریت نمی‌کند. دوباره آن را روشن کنید.',
    'Alım duraklatıldı: buna izin veren kişi artık panellerle ilgilenmiyor. Yeniden açın.',
  ],
  'Replace credentials': ['تعویض اطلاعات ورود', 'Giriş bilgilerini değiştir'],
  'Finish connection': ['تکمیل اتصال', 'Bağlantıyı tamamla'],
  'Automatic receiving': ['دریافت خودکار', 'Otomatik alma'],
  'Phonebook groups': ['گروه‌های دفتر تلفن', 'Telefon rehberi grupları'],
  'SMS operations and limits': ['عملیات و سقف‌های پیامک', 'SMS işlemleri ve sınırları'],
  Configure: ['پیکربندی', 'Yapılandır'],
  'Configure “{0}”': ['پیکربندی «{0}»', '“{0}” yapılandırması'],
  'Verifying…': ['در حال تأیید…', 'Doğrulanıyor…'],
  'Verify connection': ['تأیید اتصال', 'Bağlantıyı doğrula'],

  'Your key is encrypted for this workspace. This check sends no SMS.': [
    'کلید شما برای این ورکاسپیس رمزنگاری می‌شود. این بررسی پیامکی نمی‌فرستد.',
    'Anahtarınız bu çalışma alanı için şifrelenir. Bu denetim SMS göndermez.',
  ],
  'Connect and check': ['اتصال و بررسی', 'Bağlan ve denetle'],
  'Close and clear credentials': ['بستن و پاک کردن اطلاعات ورود', 'Kapat ve bilgileri sil'],
  Provider: ['ارائه‌دهنده', 'Sağlayıcı'],
  'Panel username': ['نام کاربری پنل', 'Panel kullanıcı adı'],
  'Panel API key': ['کلید API پنل', 'Panel API anahtarı'],
  'API key secret': ['رمز کلید API', 'API anahtarının gizli değeri'],
  '{0} and 32 digits or letters up to F': ['{0} و ۳۲ رقم یا حرف تا F', '{0} ve F’ye kadar 32 rakam veya harf'],
  'Use an API key with access to account phone numbers and message creation/lookup.': [
    'از کلید API با دسترسی به شماره‌های حساب و ساخت و جستجوی پیام استفاده کنید.',
    'Hesabın telefon numaralarına ve mesaj oluşturma/sorgulamaya erişimi olan bir API anahtarı kullanın.',
  ],
  'Use your Farapayamak web-service API key. We will check the account and find its sender lines.': [
    'از کلید API وب‌سرویس فراپیامک استفاده کنید. حساب را بررسی می‌کنیم و خطوط ارسالش را می‌یابیم.',
    'Farapayamak web servisi API anahtarınızı kullanın. Hesabı denetleyip gönderici hatlarını buluruz.',
  ],
  'Show key': ['نمایش کلید', 'Anahtarı göster'],
  'Hide key': ['پنهان کردن کلید', 'Anahtarı gizle'],
  'Panel name (optional)': ['نام پنل (اختیاری)', 'Panel adı (isteğe bağlı)'],
  'Panel name': ['نام پنل', 'Panel adı'],

  'Account verified': ['حساب تأیید شد', 'Hesap doğrulandı'],
  'Finish later': ['بعداً تکمیل می‌کنم', 'Sonra tamamla'],
  'Choose the sender lines this workspace can use': [
    'خطوط ارسالی را که این ورکاسپیس می‌تواند استفاده کند انتخاب کنید',
    'Bu çalışma alanının kullanabileceği gönderici hatlarını seçin',
  ],
  'Finish to enable sending from the selected lines. Receiving is set up separately; no message is sent now.': [
    'برای فعال شدن ارسال از خطوط انتخاب‌شده، اتصال را تکمیل کنید. دریافت جداگانه تنظیم می‌شود؛ اکنون پیامی فرستاده نمی‌شود.',
    'Seçilen hatlardan gönderimi açmak için tamamlayın. Alım ayrıca ayarlanır; şimdi mesaj gönderilmez.',
  ],
  'Your account is connected, but it returned no sender lines. Add or activate a line in your provider account, then check again.':
    [
      'حساب شما وصل شده، اما خط ارسالی برنگردانده است. در حساب ارائه‌دهنده خطی اضافه یا فعال کنید و دوباره بررسی کنید.',
      'Hesabınız bağlandı, ancak gönderici hattı döndürmedi. Sağlayıcı hesabınızda bir hat ekleyin veya açın, sonra yeniden denetleyin.',
    ],
  'Write to customers from these lines': ['نوشتن به مشتریان از این خطوط', 'Müşterilere bu hatlardan yaz'],
  'The owner and the team sort what comes in.': [
    'مالک و تیم، آنچه می‌رسد را دسته‌بندی می‌کنند.',
    'Gelenleri sahip ve ekip ayırır.',
  ],

  'Automatic SMS receiving': ['دریافت خودکار پیامک', 'Otomatik SMS alımı'],
  'Save receiving': ['ذخیرهٔ دریافت', 'Alımı kaydet'],
  'Close and clear token': ['بستن و پاک کردن توکن', 'Kapat ve belirteci temizle'],
  'Incoming lines': ['خطوط دریافت', 'Gelen hatlar'],
  'Verify this connection before enabling receiving.': [
    'پیش از فعال کردن دریافت، این اتصال را تأیید کنید.',
    'Alımı açmadan önce bu bağlantıyı doğrulayın.',
  ],
  'Twilio account Auth Token': ['Auth Token حساب Twilio', 'Twilio hesabının Auth Token’ı'],
  'An Auth Token has 32 digits or letters up to F.': [
    'Auth Token سی‌ودو رقم یا حرف تا F دارد.',
    'Auth Token, F’ye kadar 32 rakam veya harften oluşur.',
  ],
  'Token stored; enter only to replace': [
    'توکن ذخیره شده؛ فقط برای تعویض وارد کنید',
    'Kayıtlı; yalnızca değiştirmek için girin',
  ],
  'The receiving signature token is separate from the sending API key. A stored token is never shown.': [
    'توکن امضای دریافت از کلید API ارسال جداست. توکن ذخیره‌شده هرگز نمایش داده نمی‌شود.',
    'Alım imzasının belirteci, gönderim API anahtarından ayrıdır. Kayıtlı belirteç asla gösterilmez.',
  ],
  'Incoming webhook URL': ['نشانی وبهوک دریافت', 'Gelen webhook adresi'],
  'Set this URL as the POST incoming-message webhook on the selected Twilio numbers. This connection currently accepts text SMS without media.':
    [
      'این نشانی را به‌عنوان وبهوک POST پیام‌های دریافتی روی شماره‌های انتخاب‌شدهٔ Twilio بگذارید. این اتصال فعلاً پیامک متنی بدون رسانه می‌پذیرد.',
      'Bu adresi, seçilen Twilio numaralarında gelen mesajların POST webhook’u olarak ayarlayın. Bu bağlantı şimdilik medyasız SMS kabul eder.',
    ],
  'The system administrator must configure the API’s canonical HTTPS address.': [
    'مدیر سیستم باید نشانی اصلی HTTPS این API را تنظیم کند.',
    'Sistem yöneticisinin API’nin asıl HTTPS adresini ayarlaması gerekir.',
  ],
  'The address for Twilio could not be loaded.': ['نشانی برای Twilio بارگذاری نشد.', 'Twilio için adres yüklenemedi.'],
  'Enable automatic receiving': ['فعال کردن دریافت خودکار', 'Otomatik alımı aç'],
  'Authorize receiving using my current permissions.': [
    'دریافت با دسترسی‌های فعلی من مجاز است.',
    'Alım için şu anki izinlerimi kullanmaya yetki veriyorum.',
  ],
  'Receiving does not enable sending. Messages that belong to no record yet wait in “Incoming messages”. Receiving pauses when whoever has authorized it loses access, until somebody turns it on again.':
    [
      'دریافت، ارسال را فعال نمی‌کند. پیام‌هایی که هنوز به پرونده‌ای تعلق ندارند در «پیام‌های دریافتی» منتظر می‌مانند. اگر کسی که اجازه داده دسترسی‌اش را از دست بدهد، دریافت متوقف می‌شود تا کسی دوباره آن را روشن کند.',
      'Alım, gönderimi açmaz. Henüz bir kayda ait olmayan mesajlar “Gelen mesajlar”da bekler. Yetki veren kişi erişimini yitirirse alım, biri yeniden açana kadar duraklar.',
    ],
  'Farapayamak is checked approximately every minute. Its inbox pages can shift; review connection status and older pages, especially for large or busy inboxes.':
    [
      'فراپیامک تقریباً هر دقیقه بررسی می‌شود. صفحه‌های صندوقش ممکن است جابه‌جا شوند؛ وضعیت اتصال و صفحه‌های قدیمی‌تر را مرور کنید، به‌ویژه در صندوق‌های بزرگ یا شلوغ.',
      'Farapayamak yaklaşık her dakika denetlenir. Gelen kutusunun sayfaları kayabilir; özellikle büyük veya yoğun kutularda bağlantı durumunu ve eski sayfaları gözden geçirin.',
    ],
  'Last successful intake': ['آخرین دریافت موفق', 'Son başarılı alım'],
  'No successful intake recorded yet.': ['هنوز دریافت موفقی ثبت نشده است.', 'Henüz başarılı bir alım yok.'],
  'Total messages imported': ['کل پیام‌های دریافت‌شده', 'Alınan toplam mesaj'],
  'Manager review is required. Check older inbox pages and the receiving principal’s access.': [
    'بررسی مدیر لازم است. صفحه‌های قدیمی‌تر صندوق و دسترسی کسی را که دریافت به نام اوست بررسی کنید.',
    'Yönetici incelemesi gerekiyor. Gelen kutusunun eski sayfalarını ve alımın adına yapıldığı kişinin erişimini denetleyin.',
  ],

  'Incoming messages': ['پیام‌های دریافتی', 'Gelen mesajlar'],
  'Review each message and connect it to the correct customer record.': [
    'هر پیام را بررسی کنید و به پروندهٔ درست مشتری وصل کنید.',
    'Her mesajı inceleyip doğru müşteri kaydına bağlayın.',
  ],
  Panel: ['پنل', 'Panel'],
  'All panels': ['همهٔ پنل‌ها', 'Tüm paneller'],
  'This conversation goes on at “{0}”.': ['این گفتگو در «{0}» ادامه دارد.', 'Bu sohbet “{0}” altında sürüyor.'],
  'Whoever has an SMS panel, and its team, reviews what comes in there.': [
    'دارندهٔ یک پنل پیامک و تیم آن، پیام‌های رسیده به آن را بررسی می‌کنند.',
    'Bir SMS panelinin sahibi ve ekibi, oraya gelenleri inceler.',
  ],
  '“{0}” is a ticket now': ['«{0}» اکنون درخواست پشتیبانی است', '“{0}” artık bir destek talebi'],
  'No messages awaiting review.': ['پیامی در انتظار بررسی نیست.', 'İnceleme bekleyen mesaj yok.'],
  'Load more': ['بیشتر', 'Daha fazla'],
  'To {0}': ['به {0}', 'Alıcı: {0}'],
  'Assign to a record': ['سپردن به پرونده', 'Bir kayda bağla'],
  'Retrieve latest messages': ['دریافت تازه‌ترین پیام‌ها', 'En son mesajları al'],
  'Retrieve next panel page': ['دریافت صفحهٔ بعدی پنل', 'Panelin sonraki sayfasını al'],
  'This provider receives through a webhook. Configure automatic receiving in SMS panels.': [
    'این ارائه‌دهنده از راه وبهوک دریافت می‌کند. دریافت خودکار را در پنل‌های پیامک تنظیم کنید.',
    'Bu sağlayıcı webhook ile alır. Otomatik alımı SMS panellerinde yapılandırın.',
  ],
  'Retrieval reads one page from the panel inbox. Restart from the latest page when new messages arrive; repeated messages are not duplicated.':
    [
      'هر بار یک صفحه از صندوق پنل خوانده می‌شود. با رسیدن پیام‌های تازه از تازه‌ترین صفحه شروع کنید؛ پیام‌های تکراری دوباره ثبت نمی‌شوند.',
      'Her seferinde panel gelen kutusunun bir sayfası okunur. Yeni mesajlar gelince en son sayfadan başlayın; yinelenen mesajlar çoğaltılmaz.',
    ],
  '{0} new messages received for review.': [
    '{0} پیام تازه برای بررسی دریافت شد.',
    'İncelenmek üzere {0} yeni mesaj alındı.',
  ],

  'Assign message to a record': ['سپردن پیام به پرونده', 'Mesajı bir kayda bağla'],
  'The sender must match an active number on the record’s customer. The message inherits the destination record’s access.':
    [
      'فرستنده باید با یکی از شماره‌های فعال مشتری پرونده یکی باشد. پیام دسترسی‌های آن پرونده را می‌گیرد.',
      'Gönderen, kaydın müşterisindeki etkin bir numarayla eşleşmelidir. Mesaj, o kaydın erişim haklarını alır.',
    ],
  'Assign message': ['سپردن پیام', 'Mesajı bağla'],
  'Find by title': ['جستجو در عنوان', 'Başlığa göre bul'],
  'Farapayamak API help': ['راهنمای API فراپیامک', 'Farapayamak API yardımı'],
})
