import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Connections: ['اتصال‌ها', 'Bağlantılar'],
  'New connection': ['اتصال جدید', 'Yeni bağlantı'],
  'Edit connection': ['ویرایش اتصال', 'Bağlantıyı düzenle'],
  'Connection name': ['نام اتصال', 'Bağlantı adı'],
  'Review and edit': ['ویرایش', 'Düzenle'],
  'Nothing is connected yet.': ['هنوز چیزی متصل نیست.', 'Henüz bağlantı yok.'],
  'Whoever configures the CRM changes this.': [
    'مدیر بخش مشتریان این را تغییر می‌دهد.',
    'Bunu CRM’i yöneten kişi değiştirir.',
  ],
  'Answer customers and route the original conversation to support.': [
    'به مشتریان پاسخ دهید و گفتگو را به پشتیبانی بسپارید.',
    'Müşterileri buradan yanıtlayın, gerekirse sohbeti destek ekibine aktarın.',
  ],
  'Answer website visitors and hand off their original conversation to support.': [
    'به بازدیدکنندگان وب‌سایت پاسخ دهید و گفتگو را به پشتیبانی بسپارید.',
    'Sitenizdeki ziyaretçileri buradan yanıtlayın, gerekirse sohbeti destek ekibine aktarın.',
  ],
  'I reviewed this website, outward support name, queue, visitor limits and my native intake permissions.': [
    'وب‌سایت، نامی که بازدیدکننده می‌بیند، صف و محدودیت‌ها درست است.',
    'Web sitesini, ziyaretçilerin göreceği adı, kuyruğu ve sınırları kontrol ettim.',
  ],
  'Private text and media use the authenticated Bale polling bridge. Business delivery requires a funded provider account and supports existing file IDs.':
    [
      'پیام‌های خصوصی و فایل‌ها از راه ربات بله می‌رسند. برای پیام از حساب تجاری، حساب شما نزد بله باید شارژ داشته باشد؛ فایل تازه نمی‌توان فرستاد، فقط فایل‌هایی که بله از پیش دارد.',
      'Müşterilerle yazışmalar Bale botunuz üzerinden gider. Ticari gönderim için bakiyesi olan bir Bale işletme hesabı gerekir.',
    ],
  Enabled: ['فعال', 'Etkin'],
  Disabled: ['غیرفعال', 'Kapalı'],

  'The service does not let us in any more. Enter what opens the account again, or save it as it is to try once more.':
    [
      'سرویس دیگر اجازهٔ ورود نمی‌دهد. اطلاعات ورود به حساب را دوباره وارد کنید، یا برای امتحان دوباره همان را ذخیره کنید.',
      'Hesaba girilemiyor. Bilgileri yeniden girin ya da bir kez daha denemek için değiştirmeden kaydedin.',
    ],
  'Another program takes the messages of this bot, or has a webhook set. End that, and they come in here.': [
    'برنامهٔ دیگری پیام‌های این ربات را می‌گیرد یا وب‌هوکی برای آن تنظیم شده است. آن را قطع کنید تا پیام‌ها به اینجا برسند.',
    'Bu botun mesajlarını başka bir program alıyor ya da bir webhook ayarlı. Onu kapatırsanız mesajlar buraya gelir.',
  ],
  'The service does not answer at the moment. We go on trying.': [
    'سرویس اکنون پاسخ نمی‌دهد. به تلاش ادامه می‌دهیم.',
    'Hizmet şu anda yanıt vermiyor. Denemeye devam ediyoruz.',
  ],

  '“{0}” is not connected at the moment: answers do not leave.': [
    '«{0}» اکنون متصل نیست: پاسخ‌ها فرستاده نمی‌شوند.',
    '“{0}” şu anda bağlı değil, yanıtlarınız gitmiyor.',
  ],
  'WhatsApp takes free text until {0}.': [
    'در واتس‌اپ تا {0} می‌توانید هر متنی بفرستید.',
    'WhatsApp’tan {0} saatine kadar serbestçe yazabilirsiniz.',
  ],
  'WhatsApp takes free text only within 24 hours of the customer’s last message. That was over at {0}.': [
    'واتس‌اپ فقط تا ۲۴ ساعت پس از آخرین پیام مشتری اجازهٔ متن دلخواه می‌دهد. این زمان در {0} تمام شد.',
    'WhatsApp, müşterinin son mesajından sonra yalnızca 24 saat serbestçe yazmaya izin verir. Bu süre doldu: {0}.',
  ],
  'This file is unavailable.': ['این فایل در دسترس نیست.', 'Bu dosya açılamıyor.'],
  'File has not been scanned for malware.': ['این فایل ویروس‌یابی نشده است.', 'Dosyada virüs taraması yapılmadı.'],

  'Support queue': ['صف پشتیبانی', 'Destek kuyruğu'],
  'Choose queue': ['انتخاب صف', 'Kuyruk seçin'],
  'Browser language': ['زبان مرورگر', 'Tarayıcı dili'],
  'Receive and send messages': ['دریافت و ارسال پیام', 'Mesajları al ve gönder'],
  'History visibility (days)': ['نمایش گفتگوهای قبلی (روز)', 'Mesajlar kaç gün görünsün'],
  'Phone number ID': ['شناسهٔ شماره تلفن', 'Telefon numarasının ID’si'],
  'WhatsApp Business Account ID': ['شناسهٔ حساب تجاری واتس‌اپ', 'WhatsApp Business hesap ID’si'],
  'Provider API version': ['نسخهٔ API', 'Sağlayıcı API sürümü'],
  'Access token': ['توکن دسترسی', 'Erişim anahtarı (access token)'],
  'App secret': ['رمز برنامه', 'Uygulama anahtarı (app secret)'],
  'With it WhatsApp signs what it tells us.': [
    'واتس‌اپ آنچه را به ما می‌گوید با آن امضا می‌کند.',
    'WhatsApp’tan gelenlerin gerçek olduğu bununla anlaşılır.',
  ],
  'Verify token': ['توکن تأیید', 'Doğrulama sözcüğü (verify token)'],
  'A word of your own, which you also enter there.': [
    'واژه‌ای به انتخاب خودتان که آنجا هم وارد می‌کنید.',
    'Kendi seçtiğiniz, orada da gireceğiniz bir sözcük.',
  ],
  'Webhook address': ['نشانی وب‌هوک', 'Webhook adresi'],
  'Enter it at WhatsApp with the verify token, and subscribe to messages there.': [
    'آن را با توکن تأیید در واتس‌اپ وارد کنید و آنجا مشترک «messages» شوید.',
    'Doğrulama sözcüğüyle birlikte WhatsApp’a girin ve orada “messages” aboneliğini açın.',
  ],
  'Bot ID': ['شناسهٔ ربات', 'Bot ID’si'],
  'The number before the colon in its token.': [
    'عدد پیش از دونقطه در توکن آن.',
    'Bot anahtarında iki noktadan önceki sayı.',
  ],
  'Bot token': ['توکن ربات', 'Bot anahtarı (token)'],
  'Business connection ID': ['شناسهٔ اتصال تجاری', 'İşletme bağlantısının ID’si'],
  'Only if the bot answers for a business account.': [
    'فقط اگر ربات برای یک حساب تجاری پاسخ می‌دهد.',
    'Yalnızca bot bir işletme hesabı adına yanıtlıyorsa.',
  ],
  'Business delivery': ['پیام از حساب تجاری', 'Ticari gönderim'],
  'Business API key': ['کلید API حساب تجاری', 'Ticari API anahtarı'],
  'Leave it empty to keep the present one.': [
    'برای نگه داشتن کلید فعلی خالی بگذارید.',
    'Değiştirmeyecekseniz boş bırakın.',
  ],

  'New website gateway': ['گفتگوی وب‌سایت جدید', 'Web sitesi ekle'],
  'Review gateway': ['تنظیم گفتگوی وب‌سایت', 'Siteyi kontrol et'],
  'Review existing gateway': ['ویرایش گفتگوی وب‌سایت', 'Siteyi düzenle'],
  'Save reviewed gateway': ['ذخیره', 'Kaydet'],
  'Gateway name': ['نام', 'Sitenin adı'],
  'Exact HTTPS website origin': ['نشانی وب‌سایت (HTTPS)', 'Web sitesinin adresi'],
  'Only this website can show the chat.': [
    'فقط این وب‌سایت می‌تواند گفتگو را نشان دهد.',
    'Sohbeti yalnızca bu web sitesi gösterebilir.',
  ],
  'Enter the address of the website, such as https://shop.example.com.': [
    'نشانی وب‌سایت را وارد کنید، مانند https://shop.example.com.',
    'Web sitesinin adresini girin, örneğin https://shop.example.com.',
  ],
  'Customer-facing support name': ['نامی که بازدیدکننده می‌بیند', 'Ziyaretçilerin göreceği ad'],
  'Visitors read this, and never who answers them.': [
    'بازدیدکنندگان این نام را می‌بینند، نه نام کسی را که پاسخ می‌دهد.',
    'Ziyaretçiler yalnızca bu adı görür, yanıtlayanın adını görmez.',
  ],
  'Visitor language': ['زبان بازدیدکننده', 'Ziyaretçi dili'],
  'Enable visitor intake': ['بازدیدکنندگان می‌توانند بنویسند', 'Ziyaretçiler yazabilsin'],
  'Reviewed visitor and upload limits': ['محدودیت پیام و فایل', 'Mesaj ve dosya sınırları'],
  'From {0} to {1}': ['از {0} تا {1}', '{0} ile {1} arası'],
  'Messages per visitor per minute': ['پیام هر بازدیدکننده در دقیقه', 'Bir ziyaretçinin dakikada yazabileceği mesaj'],
  'New conversations per IP per hour': [
    'گفتگوی تازه از هر IP در ساعت',
    'Bir IP adresinden saatte başlayabilecek sohbet',
  ],
  'Visitor session duration (hours)': ['گفتگو چند ساعت باز بماند', 'Sohbet kaç saat açık kalsın'],
  'Files per message': ['تعداد فایل در هر پیام', 'Bir mesajda en fazla dosya'],
  'Maximum file size (KB)': ['حداکثر اندازهٔ فایل (کیلوبایت)', 'Dosya en fazla kaç KB'],
  'Upload allowance per visitor (KB)': [
    'حجم فایل‌های هر بازدیدکننده (کیلوبایت)',
    'Bir ziyaretçi toplam kaç KB gönderebilir',
  ],
  'Daily gateway upload allowance (KB)': ['حجم همهٔ فایل‌ها در روز (کیلوبایت)', 'Tüm site günde kaç KB gönderebilir'],
  'Visibility expiry does not erase retained native originals or backups.': [
    'پس از این مدت، بازدیدکننده گفتگو را نمی‌بیند؛ نزد شما و در نسخه‌های پشتیبان می‌ماند.',
    'Süre dolunca mesajlar burada görünmez, ama silinmez.',
  ],
  'Website embed code': ['کد برای وب‌سایت', 'Sitenize ekleyeceğiniz kod'],
  'Paste it where the chat is to stand.': [
    'آن را جایی از وب‌سایت بگذارید که گفتگو باید دیده شود.',
    'Sohbetin görünmesini istediğiniz sayfaya yapıştırın.',
  ],
  'This server has no encrypted address (HTTPS): browsers will not show the chat on a website.': [
    'این سرور نشانی رمزگذاری‌شده (HTTPS) ندارد: مرورگرها گفتگو را در وب‌سایت نشان نمی‌دهند.',
    'Bu sunucunun şifreli adresi (HTTPS) yok: tarayıcılar sohbeti bir web sitesinde göstermez.',
  ],
  'Waits for the first word of WhatsApp': ['منتظر نخستین پیام واتس‌اپ', 'WhatsApp’tan ilk haber bekleniyor'],
})
