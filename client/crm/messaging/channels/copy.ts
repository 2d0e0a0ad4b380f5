import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Connections: ['اتصال‌ها', 'Bağlantılar'],
  'New connection': ['اتصال جدید', 'Yeni bağlantı'],
  'Edit connection': ['ویرایش اتصال', 'Bağlantıyı düzenle'],
  'Connection name': ['نام اتصال', 'Bağlantı adı'],
  'Review and edit': ['بازبینی و ویرایش', 'İncele ve düzenle'],
  'Nothing is connected yet.': ['هنوز چیزی متصل نیست.', 'Henüz bağlantı yok.'],
  'Whoever configures the CRM changes this.': [
    'کسی که مدیریت مشتریان را پیکربندی می‌کند این را تغییر می‌دهد.',
    'Bunu CRM’i yapılandıran kişi değiştirir.',
  ],
  'Answer customers and route the original conversation to support.': [
    'به مشتریان پاسخ دهید و گفتگوی اصلی را به پشتیبانی بسپارید.',
    'Müşterileri yanıtlayın ve asıl sohbeti desteğe yönlendirin.',
  ],
  'Answer website visitors and hand off their original conversation to support.': [
    'به بازدیدکنندگان وب‌سایت پاسخ دهید و گفتگوی اصلی آن‌ها را به پشتیبانی بسپارید.',
    'Web sitesi ziyaretçilerini yanıtlayın ve asıl sohbetlerini desteğe devredin.',
  ],
  'I reviewed this website, outward support name, queue, visitor limits and my native intake permissions.': [
    'این وب‌سایت، نام پشتیبانی بیرونی، صف، سقف‌های بازدیدکننده و اجازه‌های پذیرش خودم را بازبینی کردم.',
    'Bu web sitesini, dışa görünen destek adını, kuyruğu, ziyaretçi sınırlarını ve kendi kabul izinlerimi inceledim.',
  ],
  'Private text and media use the authenticated Bale polling bridge. Business delivery requires a funded provider account and supports existing file IDs.':
    [
      'متن و رسانهٔ خصوصی از پل احرازشدهٔ بله می‌گذرد. تحویل تجاری به حساب شارژشده نزد ارائه‌دهنده نیاز دارد و از شناسه‌های فایل موجود پشتیبانی می‌کند.',
      'Özel metin ve medya, kimliği doğrulanmış Bale köprüsünden geçer. Ticari teslimat bakiyeli bir sağlayıcı hesabı ister ve var olan dosya kimliklerini destekler.',
    ],
  Enabled: ['فعال', 'Etkin'],
  Disabled: ['غیرفعال', 'Kapalı'],

  'The service does not let us in any more. Enter what opens the account again, or save it as it is to try once more.':
    [
      'سرویس دیگر اجازهٔ ورود نمی‌دهد. اطلاعات ورود به حساب را دوباره وارد کنید، یا برای امتحان دوباره همان را ذخیره کنید.',
      'Hizmet artık girişe izin vermiyor. Hesabı açan bilgileri yeniden girin ya da yeniden denemek için olduğu gibi kaydedin.',
    ],
  'Another program takes the messages of this bot, or has a webhook set. End that, and they come in here.': [
    'برنامهٔ دیگری پیام‌های این ربات را می‌گیرد یا وب‌هوک تنظیم شده است. آن را پایان دهید تا پیام‌ها به اینجا برسند.',
    'Bu botun mesajlarını başka bir program alıyor ya da bir webhook ayarlı. Onu kapatın, mesajlar buraya gelsin.',
  ],
  'The service does not answer at the moment. We go on trying.': [
    'سرویس اکنون پاسخ نمی‌دهد. به تلاش ادامه می‌دهیم.',
    'Hizmet şu anda yanıt vermiyor. Denemeye devam ediyoruz.',
  ],

  '“{0}” is not connected at the moment: answers do not leave.': [
    '«{0}» اکنون متصل نیست: پاسخ‌ها فرستاده نمی‌شوند.',
    '“{0}” şu anda bağlı değil: yanıtlar gönderilmez.',
  ],
  'WhatsApp takes free text until {0}.': [
    'واتس‌اپ تا {0} متن آزاد می‌پذیرد.',
    'WhatsApp {0} tarihine kadar serbest metin kabul eder.',
  ],
  'WhatsApp takes free text only within 24 hours of the customer’s last message. That was over at {0}.': [
    'واتس‌اپ متن آزاد را فقط تا ۲۴ ساعت پس از آخرین پیام مشتری می‌پذیرد. این زمان در {0} به پایان رسید.',
    'WhatsApp serbest metni yalnızca müşterinin son mesajından sonraki 24 saat içinde kabul eder. Bu süre {0} itibarıyla bitti.',
  ],
  'This file is unavailable.': ['این فایل در دسترس نیست.', 'Bu dosya kullanılamıyor.'],
  'File has not been scanned for malware.': [
    'این فایل برای بدافزار بررسی نشده است.',
    'Dosya kötü amaçlı yazılım için taranmadı.',
  ],

  'Support queue': ['صف پشتیبانی', 'Destek kuyruğu'],
  'Choose queue': ['انتخاب صف', 'Kuyruk seçin'],
  'Browser language': ['زبان مرورگر', 'Tarayıcı dili'],
  'Receive and send messages': ['دریافت و ارسال پیام', 'Mesaj al ve gönder'],
  'History visibility (days)': ['نمایش سابقه (روز)', 'Geçmişin görünürlüğü (gün)'],
  'Phone number ID': ['شناسهٔ شماره تلفن', 'Telefon numarası kimliği'],
  'WhatsApp Business Account ID': ['شناسهٔ حساب تجاری واتس‌اپ', 'WhatsApp Business hesap kimliği'],
  'Provider API version': ['نسخهٔ API ارائه‌دهنده', 'Sağlayıcı API sürümü'],
  'Access token': ['توکن دسترسی', 'Erişim belirteci'],
  'App secret': ['رمز برنامه', 'Uygulama gizli anahtarı'],
  'With it WhatsApp signs what it tells us.': [
    'واتس‌اپ آنچه را به ما می‌گوید با آن امضا می‌کند.',
    'WhatsApp bize bildirdiklerini bununla imzalar.',
  ],
  'Verify token': ['توکن تأیید', 'Doğrulama belirteci'],
  'A word of your own, which you also enter there.': [
    'واژه‌ای به انتخاب خودتان که آنجا هم وارد می‌کنید.',
    'Kendi seçtiğiniz, orada da gireceğiniz bir sözcük.',
  ],
  'Webhook address': ['نشانی وب‌هوک', 'Webhook adresi'],
  'Enter it at WhatsApp with the verify token, and subscribe to messages there.': [
    'آن را با توکن تأیید در واتس‌اپ وارد کنید و آنجا مشترک «messages» شوید.',
    'Doğrulama belirteciyle birlikte WhatsApp’ta girin ve orada “messages” aboneliğini açın.',
  ],
  'Bot ID': ['شناسهٔ ربات', 'Bot kimliği'],
  'The number before the colon in its token.': [
    'عدد پیش از دونقطه در توکن آن.',
    'Belirtecindeki iki noktadan önceki sayı.',
  ],
  'Bot token': ['توکن ربات', 'Bot belirteci'],
  'Business connection ID': ['شناسهٔ اتصال تجاری', 'İşletme bağlantısı kimliği'],
  'Only if the bot answers for a business account.': [
    'فقط اگر ربات برای یک حساب تجاری پاسخ می‌دهد.',
    'Yalnızca bot bir işletme hesabı adına yanıtlıyorsa.',
  ],
  'Business delivery': ['تحویل تجاری', 'Ticari teslimat'],
  'Business API key': ['کلید API تجاری', 'Ticari API anahtarı'],
  'Leave it empty to keep the present one.': [
    'برای نگه داشتن کلید فعلی خالی بگذارید.',
    'Geçerli anahtar kalsın diye boş bırakın.',
  ],

  'New website gateway': ['درگاه وب‌سایت جدید', 'Yeni web sitesi geçidi'],
  'Review gateway': ['بازبینی درگاه', 'Geçidi incele'],
  'Review existing gateway': ['بازبینی درگاه موجود', 'Var olan geçidi incele'],
  'Save reviewed gateway': ['ذخیرهٔ درگاه بازبینی‌شده', 'İncelenmiş geçidi kaydet'],
  'Gateway name': ['نام درگاه', 'Geçit adı'],
  'Exact HTTPS website origin': ['نشانی دقیق HTTPS وب‌سایت', 'Web sitesinin tam HTTPS adresi'],
  'Only this website can show the chat.': [
    'فقط این وب‌سایت می‌تواند گفتگو را نشان دهد.',
    'Sohbeti yalnızca bu web sitesi gösterebilir.',
  ],
  'Enter the address of the website, such as https://shop.example.com.': [
    'نشانی وب‌سایت را وارد کنید، مانند https://shop.example.com.',
    'Web sitesinin adresini girin, örneğin https://shop.example.com.',
  ],
  'Customer-facing support name': ['نام پشتیبانی برای مشتری', 'Müşterinin gördüğü destek adı'],
  'Visitors read this, and never who answers them.': [
    'بازدیدکنندگان این را می‌خوانند و هرگز نمی‌بینند چه کسی پاسخ می‌دهد.',
    'Ziyaretçiler bunu okur, yanıtlayanın kim olduğunu asla görmez.',
  ],
  'Visitor language': ['زبان بازدیدکننده', 'Ziyaretçi dili'],
  'Enable visitor intake': ['پذیرش بازدیدکنندگان فعال باشد', 'Ziyaretçi kabulünü aç'],
  'Reviewed visitor and upload limits': [
    'سقف‌های بازبینی‌شدهٔ بازدیدکننده و بارگذاری',
    'İncelenmiş ziyaretçi ve yükleme sınırları',
  ],
  'From {0} to {1}': ['از {0} تا {1}', '{0} ile {1} arası'],
  'Messages per visitor per minute': ['پیام هر بازدیدکننده در دقیقه', 'Ziyaretçi başına dakikada mesaj'],
  'New conversations per IP per hour': ['گفتگوی تازهٔ هر IP در ساعت', 'IP başına saatte yeni sohbet'],
  'Visitor session duration (hours)': ['مدت نشست بازدیدکننده (ساعت)', 'Ziyaretçi oturumunun süresi (saat)'],
  'Files per message': ['فایل در هر پیام', 'Mesaj başına dosya'],
  'Maximum file size (KB)': ['حداکثر اندازهٔ فایل (کیلوبایت)', 'En büyük dosya boyutu (KB)'],
  'Upload allowance per visitor (KB)': [
    'سقف بارگذاری هر بازدیدکننده (کیلوبایت)',
    'Ziyaretçi başına yükleme hakkı (KB)',
  ],
  'Daily gateway upload allowance (KB)': ['سقف روزانهٔ بارگذاری درگاه (کیلوبایت)', 'Geçidin günlük yükleme hakkı (KB)'],
  'Visibility expiry does not erase retained native originals or backups.': [
    'پایان نمایش، نسخه‌های اصلی نگه‌داری‌شده یا پشتیبان‌ها را پاک نمی‌کند.',
    'Görünürlüğün bitmesi saklanan asıl kayıtları veya yedekleri silmez.',
  ],
  'Website embed code': ['کد جاسازی وب‌سایت', 'Web sitesi yerleştirme kodu'],
  'Paste it where the chat is to stand.': [
    'آن را جایی بگذارید که گفتگو باید دیده شود.',
    'Sohbetin duracağı yere yapıştırın.',
  ],
  'This server has no encrypted address (HTTPS): browsers will not show the chat on a website.': [
    'این سرور نشانی رمزگذاری‌شده (HTTPS) ندارد: مرورگرها گفتگو را در وب‌سایت نشان نمی‌دهند.',
    'Bu sunucunun şifreli adresi (HTTPS) yok: tarayıcılar sohbeti bir web sitesinde göstermez.',
  ],
  'Waits for the first word of WhatsApp': ['منتظر نخستین پیام واتس‌اپ', 'WhatsApp’tan ilk haber bekleniyor'],
})
