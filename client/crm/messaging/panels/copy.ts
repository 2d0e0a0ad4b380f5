/*
 * Holds the wording for the panel screens and dialogs and for sorting incoming messages, and gives
 * the components their useText hook. A component calls the hook for t and passes it the English
 * sentence, which serves as the key to the translations. Entries stand roughly in the order of the
 * screens: the list, connecting, receiving, then the incoming messages. One entry may serve
 * several places, such as 'Replace credentials' on the card and in the editor, so a new wording
 * shows in each of them.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Each value is a pair whose order matters: Persian first, Turkish second. The key has to match
 * the text given to t to the letter, curly quotes and apostrophes included, so an English sentence
 * is changed here and at its callers together; the dialog's test also finds its controls by these
 * words. A {0} must stay in both translations, though it may move: for a panel named Desk,
 * 'Configure “{0}”' becomes “Desk” ayarları in Turkish. One message and several have separate
 * keys, so the caller picks between them by the count.
 */
export const { useText } = defineCopy({
  'New ticket': ['درخواست جدید', 'Yeni talep'],
  'SMS panels': ['پنل‌های پیامک', 'SMS panelleri'],
  'Workspace providers and permitted senders, connected to the same customer conversations.': [
    'پیامک‌ها از این پنل‌ها فرستاده می‌شوند و پاسخ‌ها در گفتگوهای مشتریان می‌آیند.',
    'SMS hesaplarınız ve gönderdiğiniz hatlar. Yanıtlar müşterilerin sohbetlerinde görünür.',
  ],
  'Connect panel': ['اتصال پنل', 'SMS paneli bağla'],
  'No panels available': ['هنوز پنلی نیست', 'Henüz SMS paneli yok'],
  'A connection manager can connect, verify and enable the workspace’s account.': [
    'کسی که اتصال‌ها را مدیریت می‌کند می‌تواند حساب پیامک شما را وصل کند.',
    'Bağlantıları yöneten bir iş arkadaşınız SMS hesabınızı ekleyebilir.',
  ],
  'Sending enabled': ['ارسال فعال', 'Gönderim açık'],
  'Sending disabled': ['ارسال غیرفعال', 'Gönderim kapalı'],
  'Receiving enabled': ['دریافت فعال', 'Mesaj alıyor'],
  'Receiving disabled': ['دریافت غیرفعال', 'Mesaj almıyor'],
  Verified: ['تأیید شده', 'Doğrulandı'],
  'Needs verification': ['باید تأیید شود', 'Kontrol edilmeli'],
  'Balance at verification': ['موجودی در آخرین بررسی', 'Son kontroldeki bakiye'],
  'The provider does not let us in any more. Enter what opens the account again.': [
    'این پنل دیگر اجازهٔ ورود نمی‌دهد. اطلاعات ورود به حساب را دوباره وارد کنید.',
    'Hesaba girilemiyor. Giriş bilgilerini yeniden girin.',
  ],
  'The provider does not answer at the moment. We go on trying.': [
    'این پنل اکنون پاسخ نمی‌دهد. همچنان تلاش می‌کنیم.',
    'Sağlayıcı şu anda yanıt vermiyor. Denemeyi sürdürüyoruz.',
  ],
  'Receiving has paused: whoever turned it on no longer looks after the panels. Turn it on again.': [
    'دریافت متوقف شده است: کسی که اجازه داده بود دیگر پنل‌ها را مدیریت نمی‌کند. دوباره آن را روشن کنید.',
    'Gelen mesajlar alınmıyor: bunu açan kişi artık panellerle ilgilenmiyor. Yeniden açın.',
  ],
  'Replace credentials': ['تعویض اطلاعات ورود', 'Giriş bilgilerini değiştir'],
  'Finish connection': ['تکمیل اتصال', 'Bağlantıyı tamamla'],
  'Automatic receiving': ['دریافت خودکار', 'Yenileri kendiliğinden al'],
  'Phonebook groups': ['گروه‌های دفتر تلفن', 'Telefon rehberi grupları'],
  'SMS operations and limits': ['تنظیمات و سقف‌های پیامک', 'Gönderim sınırları ve kalıplar'],
  Configure: ['تنظیم', 'Ayarla'],
  'Configure “{0}”': ['تنظیم «{0}»', '“{0}” ayarları'],
  'Verifying…': ['در حال بررسی…', 'Kontrol ediliyor…'],
  'Verify connection': ['بررسی اتصال', 'Bağlantıyı kontrol et'],

  'Your key is encrypted for this workspace. This check sends no SMS.': [
    'کلید شما رمزنگاری می‌شود. با این بررسی پیامکی فرستاده نمی‌شود.',
    'Anahtarınız şifreli saklanır. Bu kontrol sırasında SMS gönderilmez.',
  ],
  'Connect and check': ['اتصال و بررسی', 'Bağla ve kontrol et'],
  'Close and clear credentials': ['بستن بدون ذخیره', 'Kapat ve bilgileri sil'],
  Provider: ['سامانهٔ پیامک', 'SMS sağlayıcısı'],
  'Panel username': ['نام کاربری پنل', 'Panel kullanıcı adı'],
  'Panel API key': ['کلید API پنل', 'Panel API anahtarı'],
  'API key secret': ['رمز کلید API', 'API anahtarının gizli kodu (secret)'],
  '{0}, followed by 32 characters (0–9, a–f)': [
    '{0} و ۳۲ رقم یا حرف تا F',
    '{0} ile başlar, ardından 32 karakter gelir (0–9, a–f)',
  ],
  'Use an API key with access to account phone numbers and message creation/lookup.': [
    'کلید API باید به شماره‌های حساب و به ساخت و دیدن پیام‌ها دسترسی داشته باشد.',
    'Telefon numaralarını ve mesajları kullanabilen bir API anahtarı girin.',
  ],
  'Use your Farapayamak web-service API key. We will check the account and find its sender lines.': [
    'کلید API وب‌سرویس فراپیامک را وارد کنید. خطوط ارسال را خودمان پیدا می‌کنیم.',
    'Farapayamak web servisi API anahtarınızı girin. Hesabınızdaki hatları kendimiz buluruz.',
  ],
  'Show key': ['نمایش کلید', 'Anahtarı göster'],
  'Hide key': ['پنهان کردن کلید', 'Anahtarı gizle'],
  'Panel name (optional)': ['نام پنل (اختیاری)', 'Panel adı (isteğe bağlı)'],
  'Panel name': ['نام پنل', 'Panel adı'],

  'Account verified': ['حساب تأیید شد', 'Hesap bağlandı'],
  'Finish later': ['بعداً تکمیل می‌کنم', 'Sonra tamamla'],
  'Choose the sender lines this workspace can use': [
    'از کدام خطوط پیامک فرستاده شود؟',
    'Hangi hatlardan SMS gönderilsin?',
  ],
  'Finish to enable sending from the selected lines. Receiving is set up separately; no message is sent now.': [
    'پس از تکمیل، ارسال از خطوط انتخاب‌شده فعال می‌شود. دریافت جداگانه تنظیم می‌شود؛ اکنون پیامی فرستاده نمی‌شود.',
    'Tamamladığınızda bu hatlardan SMS gönderebilirsiniz. Gelen mesajlar ayrıca ayarlanır. Şimdi hiçbir şey gönderilmez.',
  ],
  'Your account is connected, but it returned no sender lines. Add or activate a line in your provider account, then check again.':
    [
      'حساب شما وصل شد، اما خط ارسالی ندارد. در پنل پیامک خود خطی اضافه یا فعال کنید و دوباره بررسی کنید.',
      'Hesabınız bağlandı, ama hattı yok. SMS sağlayıcınızda bir hat açın ve yeniden kontrol edin.',
    ],
  'Write to customers from these lines': ['ارسال پیامک از این خطوط', 'Müşterilere bu hatlardan yaz'],
  'The owner and the team sort what comes in.': [
    'مالک و تیم، پیام‌های رسیده را به پرونده‌ها وصل می‌کنند.',
    'Gelen mesajları panelin sorumlusu ve ekibi ayırır.',
  ],

  'Automatic SMS receiving': ['دریافت خودکار پیامک', 'Gelen SMS’ler'],
  'Save receiving': ['ذخیرهٔ دریافت', 'Kaydet'],
  'Close and clear token': ['بستن بدون ذخیره', 'Kapat ve anahtarı sil'],
  'Incoming lines': ['خطوط دریافت', 'Mesaj alınacak hatlar'],
  'Verify this connection before enabling receiving.': [
    'پیش از فعال کردن دریافت، اتصال را بررسی کنید.',
    'Önce bağlantıyı kontrol edin.',
  ],
  'Twilio account Auth Token': ['Auth Token حساب Twilio', 'Twilio hesabının Auth Token’ı'],
  'An Auth Token has 32 characters (0–9, a–f).': [
    'Auth Token سی‌ودو رقم یا حرف تا F دارد.',
    'Auth Token 32 karakterdir (0–9, a–f).',
  ],
  'Token stored; enter only to replace': [
    'ذخیره شده است؛ فقط برای تعویض وارد کنید',
    'Kayıtlı. Yalnızca değiştirecekseniz girin.',
  ],
  'The receiving signature token is separate from the sending API key. A stored token is never shown.': [
    'این توکن با کلید API فرق دارد و پس از ذخیره دیگر نمایش داده نمی‌شود.',
    'Bu, SMS göndermek için girdiğiniz anahtardan farklıdır. Kaydedildikten sonra gösterilmez.',
  ],
  'Incoming webhook URL': ['نشانی وب‌هوک دریافت', 'Gelen mesajlar için adres (webhook)'],
  'Set this URL as the POST incoming-message webhook on the selected Twilio numbers. This connection currently accepts text SMS without media.':
    [
      'در Twilio، این نشانی را برای شماره‌های انتخاب‌شده به‌عنوان وب‌هوک POST پیام‌های دریافتی بگذارید. فعلاً فقط پیامک متنی دریافت می‌شود.',
      'Bu adresi Twilio’da, seçtiğiniz numaralara gelen mesajların POST webhook’u olarak girin. Şimdilik yalnızca metin alınır, resim alınmaz.',
    ],
  'The system administrator must configure the API’s canonical HTTPS address.': [
    'مدیر سرور باید نشانی HTTPS آن را تنظیم کند.',
    'Önce sistem yöneticisinin sunucunun HTTPS adresini ayarlaması gerekir.',
  ],
  'The address for Twilio could not be loaded.': ['نشانی برای Twilio بارگذاری نشد.', 'Twilio için adres yüklenemedi.'],
  'Enable automatic receiving': ['فعال کردن دریافت خودکار', 'Gelen SMS’leri al'],
  'Authorize receiving using my current permissions.': [
    'پیام‌ها به نام من و با دسترسی من دریافت شوند.',
    'SMS’ler benim adıma alınsın.',
  ],
  'This does not turn on sending. Messages that belong to no record yet wait in “Incoming messages”. Receiving pauses when whoever has turned it on loses access, until somebody turns it on again.':
    [
      'این فقط دریافت را روشن می‌کند. پیام‌هایی که هنوز به پرونده‌ای وصل نیستند در «پیام‌های دریافتی» می‌مانند. اگر کسی که دریافت به نام اوست دسترسی‌اش را از دست بدهد، دریافت متوقف می‌شود تا کسی دوباره آن را روشن کند.',
      'Bu ayar SMS göndermeyi açmaz. Hangi kayda ait olduğu belli olmayanlar “Gelen mesajlar”da bekler. Bunu açan kişi erişimini kaybederse, biri yeniden açana kadar mesaj alınmaz.',
    ],
  'Farapayamak is checked approximately every minute. Its inbox pages can shift; review connection status and older pages, especially for large or busy inboxes.':
    [
      'فراپیامک تقریباً هر دقیقه بررسی می‌شود. اگر پیام‌های زیادی می‌رسد، گاهی صفحه‌های قدیمی‌تر را هم ببینید تا چیزی جا نماند.',
      'Farapayamak’a yaklaşık dakikada bir bakılır. Çok mesaj gelen kutularda bazıları eski sayfalara kayabilir; ara sıra oraya da bakın.',
    ],
  'Last successful intake': ['آخرین دریافت', 'En son mesaj alındı'],
  'No successful intake recorded yet.': ['هنوز پیامی دریافت نشده است.', 'Henüz hiç mesaj alınmadı.'],
  'Total messages imported': ['کل پیام‌های دریافت‌شده', 'Toplam alınan mesaj'],
  'Manager review is required. Check older inbox pages and the receiving principal’s access.': [
    'مدیر باید بررسی کند: صفحه‌های قدیمی‌تر و دسترسی کسی که دریافت به نام اوست.',
    'Bir yönetici bakmalı: gelen kutusunun eski sayfalarını ve mesajları kendi adına alan kişinin erişimini kontrol edin.',
  ],

  'Incoming messages': ['پیام‌های دریافتی', 'Gelen mesajlar'],
  'Review each message and connect it to the correct customer record.': [
    'هر پیام را به پروندهٔ مشتری وصل کنید.',
    'Her mesajı doğru müşterinin kaydına bağlayın.',
  ],
  Panel: ['پنل', 'Panel'],
  'All panels': ['همهٔ پنل‌ها', 'Tüm paneller'],
  'This conversation goes on at “{0}”.': ['این گفتگو در «{0}» ادامه دارد.', 'Bu sohbet “{0}” altında sürüyor.'],
  'The owner of an SMS panel and its team sort what comes in there.': [
    'پیام‌های هر پنل پیامک را مالک آن و تیمش بررسی می‌کنند.',
    'Bir SMS panelinin sorumlusu ve ekibi, gelenleri buradan ayırır.',
  ],
  '“{0}” is a ticket now': ['«{0}» اکنون درخواست پشتیبانی است', '“{0}” artık bir destek talebi'],
  'No messages awaiting review.': ['پیامی در انتظار بررسی نیست.', 'Bekleyen mesaj yok.'],
  'Load more': ['بیشتر', 'Daha fazla'],
  'To {0}': ['به {0}', 'Alıcı: {0}'],
  'Assign to a record': ['اتصال به پرونده', 'Bir kayda bağla'],
  'Retrieve latest messages': ['دریافت تازه‌ترین پیام‌ها', 'Yeni mesajları getir'],
  'Retrieve next panel page': ['دریافت پیام‌های قدیمی‌تر', 'Daha eski mesajları getir'],
  'This provider receives through a webhook. Configure automatic receiving in SMS panels.': [
    'این پنل پیام‌ها را خودش می‌فرستد. دریافت خودکار را در «پنل‌های پیامک» تنظیم کنید.',
    'Bu sağlayıcıda yeni mesajlar kendiliğinden gelir. Bunu SMS panellerinde ayarlayın.',
  ],
  'Retrieval reads one page from the panel inbox. Restart from the latest page when new messages arrive; repeated messages are not duplicated.':
    [
      'هر بار یک صفحه از پیام‌های پنل خوانده می‌شود. اگر پیام تازه‌ای رسیده، از تازه‌ترین‌ها شروع کنید؛ پیامی دو بار ثبت نمی‌شود.',
      'Her seferinde gelen kutusunun bir sayfası okunur. Yeni mesajlar geldiyse baştan başlayın; hiçbir mesaj iki kez eklenmez.',
    ],
  '1 new message received for review.': ['۱ پیام تازه برای بررسی دریافت شد.', '1 yeni mesaj geldi.'],
  '{0} new messages received for review.': ['{0} پیام تازه برای بررسی دریافت شد.', '{0} yeni mesaj geldi.'],

  'Assign message to a record': ['اتصال پیام به پرونده', 'Mesajı bir kayda bağla'],
  'The sender must match an active number on the record’s customer. The message inherits the destination record’s access.':
    [
      'شمارهٔ فرستنده باید یکی از شماره‌های مشتریِ این پرونده باشد. پیام را کسانی می‌بینند که پرونده را می‌بینند.',
      'Gönderenin numarası o müşteride kayıtlı olmalı. Mesajı, kaydı görebilenler görür.',
    ],
  'Assign message': ['اتصال پیام', 'Bağla'],
  'Find by title': ['جستجو در عنوان', 'Başlığa göre bul'],
  'Farapayamak API help': ['راهنمای API فراپیامک', 'Farapayamak API yardımı'],
})
