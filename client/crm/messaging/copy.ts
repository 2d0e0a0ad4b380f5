import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Requests allowed': ['می‌تواند درخواست بفرستد', 'Talep açabilir'],
  'Referrals allowed': ['می‌تواند معرفی کند', 'Başkalarını önerebilir'],
  'Your support requests': ['درخواست‌های پشتیبانی شما', 'Destek talepleriniz'],
  'New support request': ['درخواست پشتیبانی جدید', 'Yeni destek talebi'],
  'No support requests are currently shared with you.': [
    'اکنون درخواستی برای نمایش نیست.',
    'Şu anda açık bir destek talebiniz yok.',
  ],
  'Create support request': ['ثبت درخواست پشتیبانی', 'Destek talebi oluştur'],
  'Request title': ['عنوان درخواست', 'Talep başlığı'],
  'Request details': ['شرح درخواست', 'Talep ayrıntıları'],
  'I reviewed this request and its customer-facing details.': [
    'این درخواست و توضیحات آن درست است.',
    'Yazdıklarımı kontrol ettim.',
  ],
  'This request is closed. Nobody can write here any more.': [
    'این درخواست بسته شده است و دیگر نمی‌توان در آن نوشت.',
    'Bu talep kapandı. Buraya artık yazılamaz.',
  ],
  'This request is not shared with you any more.': [
    'دیگر به این درخواست دسترسی ندارید.',
    'Bu talep artık sizinle paylaşılmıyor.',
  ],
  'No messages yet.': ['هنوز پیامی نیست.', 'Henüz mesaj yok.'],
  'Older messages': ['پیام‌های قدیمی‌تر', 'Daha eski mesajlar'],
  'Support team': ['تیم پشتیبانی', 'Destek ekibi'],
  'Your message': ['پیام شما', 'Mesajınız'],
  'I reviewed this message for the support team.': ['پیامم را خواندم و آمادهٔ ارسال است.', 'Mesajımı kontrol ettim.'],
  'Send reply': ['ارسال پاسخ', 'Yanıtı gönder'],

  'Customer portal conversation': ['گفتگو در پورتال مشتری', 'Müşteri sayfasındaki yazışma'],
  'Nobody has joined for this customer yet. Invite them on their page.': [
    'هنوز کسی از این مشتری نپیوسته است. در صفحهٔ مشتری او را دعوت کنید.',
    'Bu müşteriden henüz kimse katılmadı. Müşterinin sayfasından davet edin.',
  ],
  'Share this case': ['اشتراک این درخواست با مشتری', 'Müşteriyle paylaş'],
  'Review case audience': ['اشتراک درخواست با مشتری', 'Kiminle paylaşılsın'],
  'Sharing includes the outward label, current status and reviewed messages for this audience. Internal descriptions and notes remain private.':
    [
      'مشتری عنوانی را که می‌نویسید، وضعیت درخواست و پاسخ‌های شما را می‌بیند. توضیح‌ها و یادداشت‌های داخلی خصوصی می‌مانند.',
      'Müşteri yalnızca başlığı, durumu ve ona yazdığınız mesajları görür. İç açıklamaları ve notları göremez.',
    ],
  'Joined customer account': ['حساب مشتری', 'Müşterinin hesabı'],
  'Choose account': ['انتخاب حساب', 'Hesap seçin'],
  'Customer-facing title': ['عنوانی که مشتری می‌بیند', 'Müşterinin göreceği başlık'],
  'Access lifetime': ['مدت دسترسی', 'Ne kadar süreyle'],
  '1 day': ['۱ روز', '1 gün'],
  '7 days': ['۷ روز', '7 gün'],
  '30 days': ['۳۰ روز', '30 gün'],
  'This audience can reply to this case.': ['مشتری می‌تواند پاسخ دهد.', 'Müşteri yanıt yazabilir.'],
  'I reviewed the case, customer account, outward title and reply permission.': [
    'درخواست، حساب مشتری، عنوان و اجازهٔ پاسخ درست است.',
    'Talebi, müşterinin hesabını ve göreceği başlığı kontrol ettim.',
  ],
  'Access revoked': ['دسترسی لغو شد', 'Erişim kaldırıldı'],
  'No longer an account of this customer': ['دیگر حساب این مشتری نیست', 'Artık bu müşterinin hesabı değil'],
  'Access expired': ['دسترسی منقضی شد', 'Paylaşım süresi doldu'],
  'Read and reply': ['خواندن و پاسخ', 'Okur ve yanıtlar'],
  Expires: ['انقضا', 'Bitiş'],
  'Read only': ['فقط خواندنی', 'Yalnızca okur', 'what somebody may do'],
  'Revoke this audience': ['لغو دسترسی', 'Paylaşmayı durdur'],
  'The customer no longer reads this ticket and its files. If it is shared with them again, they find all that was written.':
    [
      'مشتری دیگر این درخواست و فایل‌هایش را نمی‌بیند. اگر دوباره با او به اشتراک گذاشته شود، همهٔ نوشته‌ها را باز می‌یابد.',
      'Müşteri bu talebi ve dosyalarını artık okuyamaz. Yeniden paylaşılırsa yazılan her şeyi yine bulur.',
    ],
  'If this account has followed the ticket before, its messages and files are there again.': [
    'اگر این حساب پیش‌تر به این درخواست دسترسی داشته، پیام‌ها و فایل‌هایش دوباره در دسترس‌اند.',
    'Bu hesap talebi daha önce izlediyse mesajları ve dosyaları yeniden görünür.',
  ],
  'Older audiences': ['دسترسی‌های قدیمی‌تر', 'Önceki paylaşımlar'],
  'Support agent': ['کارشناس پشتیبانی', 'Destek temsilcisi'],
  Customer: ['مشتری', 'Müşteri'],
  'Publish staff response': ['پاسخ به مشتری', 'Müşteriye yanıt yaz'],
  'Response audience': ['گیرنده', 'Kime'],
  'Customer-facing message': ['پیامی که مشتری می‌بیند', 'Müşterinin göreceği mesaj'],
  'I reviewed the case, audience and outward response.': [
    'درخواست، گیرنده و پاسخ درست است.',
    'Kime gittiğini ve yanıtı kontrol ettim.',
  ],
  'This response asks the customer for information or a reply': [
    'از مشتری پاسخ یا اطلاعاتی می‌خواهیم',
    'Müşteriden bir yanıt veya bilgi bekliyorum',
  ],
  'Publish portal response': ['ارسال پاسخ', 'Yanıtı gönder'],

  'Customer portal intake': ['درخواست‌های تازه از پورتال', 'Müşterinin kendi sayfasından açtığı talepler'],
  'Stop new requests for this customer': ['دیگر درخواست تازه نپذیر', 'Bu müşteri yeni talep açmasın'],
  'Review queue and internal owner': ['صف و مسئول درخواست‌ها', 'Kuyruğu ve sorumluyu kontrol et'],
  'Save request intake': ['ذخیره', 'Kaydet'],
  'Support queue': ['صف پشتیبانی', 'Destek kuyruğu'],
  'Internal owner': ['مسئول', 'Sorumlu'],
  'Choose active owner': ['انتخاب مسئول', 'Sorumlu seçin'],
  'This customer can refer others, who become leads of this owner.': [
    'این مشتری می‌تواند دیگران را معرفی کند؛ آن‌ها سرنخ‌های همین مسئول می‌شوند.',
    'Bu müşteri başkalarını önerebilir. Önerilen kişiler bu sorumlunun adayları olur.',
  ],
  'This customer can create new support requests.': [
    'این مشتری می‌تواند درخواست پشتیبانی تازه ثبت کند.',
    'Bu müşteri yeni destek talebi açabilir.',
  ],
  'I reviewed the original customer, queue and internal owner.': [
    'مشتری، صف و مسئول درست است.',
    'Müşteriyi, kuyruğu ve sorumluyu kontrol ettim.',
  ],
})
