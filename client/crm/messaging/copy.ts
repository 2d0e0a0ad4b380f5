import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Requests allowed': ['درخواست مجاز است', 'Taleplere açık'],
  'Referrals allowed': ['معرفی مجاز است', 'Önerilere açık'],
  'Your support requests': ['درخواست‌های پشتیبانی شما', 'Destek talepleriniz'],
  'New support request': ['درخواست پشتیبانی جدید', 'Yeni destek talebi'],
  'No support requests are currently shared with you.': [
    'اکنون هیچ درخواست پشتیبانی با شما به اشتراک گذاشته نشده است.',
    'Şu anda sizinle paylaşılan bir destek talebi yok.',
  ],
  'Create support request': ['ثبت درخواست پشتیبانی', 'Destek talebi oluştur'],
  'Request title': ['عنوان درخواست', 'Talep başlığı'],
  'Request details': ['شرح درخواست', 'Talep ayrıntıları'],
  'I reviewed this request and its customer-facing details.': [
    'این درخواست و جزئیات آن را بازبینی کردم.',
    'Bu talebi ve ayrıntılarını inceledim.',
  ],
  'This request is closed. Nobody can write here any more.': [
    'این درخواست بسته شده است و دیگر نمی‌توان در آن نوشت.',
    'Bu talep kapandı. Buraya artık yazılamaz.',
  ],
  'This request is not shared with you any more.': [
    'این درخواست دیگر با شما به اشتراک گذاشته نمی‌شود.',
    'Bu talep artık sizinle paylaşılmıyor.',
  ],
  'Older messages': ['پیام‌های قدیمی‌تر', 'Daha eski mesajlar'],
  'Support team': ['تیم پشتیبانی', 'Destek ekibi'],
  'Your message': ['پیام شما', 'Mesajınız'],
  'I reviewed this message for the support team.': [
    'این پیام را برای تیم پشتیبانی بازبینی کردم.',
    'Destek ekibine giden bu mesajı inceledim.',
  ],
  'Send reply': ['ارسال پاسخ', 'Yanıtı gönder'],

  'Customer portal conversation': ['گفتگو در پورتال مشتری', 'Müşteri portalı sohbeti'],
  'Nobody has joined for this customer yet. Invite them on their page.': [
    'هنوز کسی از این مشتری نپیوسته است. در صفحهٔ مشتری او را دعوت کنید.',
    'Bu müşteriden henüz kimse katılmadı. Müşterinin sayfasından davet edin.',
  ],
  'Share this case': ['اشتراک این درخواست', 'Bu talebi paylaş'],
  'Review case audience': ['بازبینی مخاطب درخواست', 'Talebin alıcısını inceleyin'],
  'Sharing includes the outward label, current status and reviewed messages for this audience. Internal descriptions and notes remain private.':
    [
      'عنوان بیرونی، وضعیت کنونی و پیام‌های بازبینی‌شده برای این مخاطب به اشتراک گذاشته می‌شود. توضیح‌ها و یادداشت‌های داخلی خصوصی می‌مانند.',
      'Dışa görünen başlık, güncel durum ve bu alıcı için incelenmiş mesajlar paylaşılır. İç açıklamalar ve notlar gizli kalır.',
    ],
  'Joined customer account': ['حساب پیوستهٔ مشتری', 'Katılmış müşteri hesabı'],
  'Choose account': ['انتخاب حساب', 'Hesap seçin'],
  'Customer-facing title': ['عنوانی که مشتری می‌بیند', 'Müşterinin göreceği başlık'],
  'Access lifetime': ['مدت دسترسی', 'Erişim süresi'],
  '1 day': ['۱ روز', '1 gün'],
  '7 days': ['۷ روز', '7 gün'],
  '30 days': ['۳۰ روز', '30 gün'],
  'This audience can reply to this case.': [
    'این مخاطب می‌تواند به این درخواست پاسخ دهد.',
    'Bu alıcı bu talebe yanıt verebilir.',
  ],
  'I reviewed the case, customer account, outward title and reply permission.': [
    'درخواست، حساب مشتری، عنوان بیرونی و اجازهٔ پاسخ را بازبینی کردم.',
    'Talebi, müşteri hesabını, dışa görünen başlığı ve yanıt iznini inceledim.',
  ],
  'Access revoked': ['دسترسی لغو شد', 'Erişim iptal edildi'],
  'No longer an account of this customer': ['دیگر حساب این مشتری نیست', 'Artık bu müşterinin hesabı değil'],
  'Access expired': ['دسترسی منقضی شد', 'Erişimin süresi doldu'],
  'Read and reply': ['خواندن و پاسخ', 'Okuma ve yanıt'],
  Expires: ['انقضا', 'Süre sonu'],
  'Read only': ['فقط خواندنی', 'Salt okunur'],
  'Revoke this audience': ['لغو دسترسی این مخاطب', 'Bu alıcının erişimini iptal et'],
  'The customer no longer reads this ticket and its files. If it is shared with them again, they find all that was written.':
    [
      'مشتری دیگر این تیکت و فایل‌هایش را نمی‌بیند. اگر دوباره با او به اشتراک گذاشته شود، همهٔ نوشته‌ها را باز می‌یابد.',
      'Müşteri bu talebi ve dosyalarını artık okuyamaz. Yeniden paylaşılırsa yazılan her şeyi yine bulur.',
    ],
  'If this account has followed the ticket before, its messages and files are there again.': [
    'اگر این حساب پیش‌تر تیکت را دنبال کرده باشد، پیام‌ها و فایل‌هایش دوباره در دسترس‌اند.',
    'Bu hesap talebi daha önce izlediyse mesajları ve dosyaları yeniden görünür.',
  ],
  'Older audiences': ['مخاطبان قدیمی‌تر', 'Daha eski alıcılar'],
  'Support agent': ['کارشناس پشتیبانی', 'Destek temsilcisi'],
  Customer: ['مشتری', 'Müşteri'],
  'Publish staff response': ['انتشار پاسخ', 'Yanıt yayımla'],
  'Response audience': ['مخاطب پاسخ', 'Yanıtın alıcısı'],
  'Customer-facing message': ['پیامی که مشتری می‌بیند', 'Müşterinin göreceği mesaj'],
  'I reviewed the case, audience and outward response.': [
    'درخواست، مخاطب و پاسخ بیرونی را بازبینی کردم.',
    'Talebi, alıcıyı ve dışa giden yanıtı inceledim.',
  ],
  'This response asks the customer for information or a reply': [
    'این پاسخ از مشتری اطلاعات یا جواب می‌خواهد',
    'Bu yanıt müşteriden bilgi veya yanıt istiyor',
  ],
  'Publish portal response': ['انتشار پاسخ در پورتال', 'Portal yanıtını yayımla'],

  'Customer portal intake': ['پذیرش درخواست از پورتال', 'Müşteri portalından talep alımı'],
  'Stop new requests for this customer': ['توقف درخواست‌های تازهٔ این مشتری', 'Bu müşterinin yeni taleplerini durdur'],
  'Review queue and internal owner': ['بازبینی صف و مالک داخلی', 'Kuyruğu ve iç sorumluyu inceleyin'],
  'Save request intake': ['ذخیرهٔ پذیرش درخواست', 'Talep alımını kaydet'],
  'Support queue': ['صف پشتیبانی', 'Destek kuyruğu'],
  'Internal owner': ['مالک داخلی', 'İç sorumlu'],
  'Choose active owner': ['انتخاب مالک فعال', 'Etkin sorumlu seçin'],
  'This customer can refer others, who become leads of this owner.': [
    'این مشتری می‌تواند دیگران را معرفی کند؛ آن‌ها سرنخ‌های همین مالک می‌شوند.',
    'Bu müşteri başkalarını önerebilir; onlar bu sahibin adayları olur.',
  ],
  'This customer can create new support requests.': [
    'این مشتری می‌تواند درخواست پشتیبانی تازه ثبت کند.',
    'Bu müşteri yeni destek talepleri oluşturabilir.',
  ],
  'I reviewed the original customer, queue and internal owner.': [
    'مشتری، صف و مالک داخلی را بازبینی کردم.',
    'Müşteriyi, kuyruğu ve iç sorumluyu inceledim.',
  ],
})
