import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'First invite the customer to a page of their own.': [
    'ابتدا مشتری را به صفحهٔ خودش دعوت کنید.',
    'Önce müşteriyi kendi sayfasına davet edin.',
  ],
  'First {0}, who looks after the customer, has to invite them to a page of their own.': [
    'ابتدا {0} که مسئول این مشتری است باید او را به صفحهٔ خودش دعوت کند.',
    'Önce müşteriyle ilgilenen {0} onu kendi sayfasına davet etmeli.',
  ],
  'Open the customer': ['باز کردن مشتری', 'Müşteriyi aç'],
  'Check your unconfirmed request first.': [
    'نخست درخواست تأییدنشدهٔ خود را بررسی کنید.',
    'Önce doğrulanmamış talebinizi denetleyin.',
  ],
  'Check saved request': ['بررسی درخواست ذخیره‌شده', 'Kayıtlı talebi denetle'],
  'Cancel unsaved request': ['لغو درخواست ذخیره‌نشده', 'Kaydedilmemiş talebi iptal et'],
  'Your request was saved once. Refresh your current access to view it.': [
    'درخواست شما یک بار ذخیره شد. برای دیدن آن، صفحه را تازه کنید.',
    'Talebiniz bir kez kaydedildi. Görmek için sayfayı yenileyin.',
  ],
  'The unsaved request is cancelled.': ['درخواست ذخیره‌نشده لغو شد.', 'Kaydedilmemiş talep iptal edildi.'],
  'Verified account handoff': ['تحویل به حساب تأییدشده', 'Doğrulanmış hesaba devir'],
  'Invite the visitor through the existing verified customer-account workflow. This keeps the original customer and conversation.':
    [
      'بازدیدکننده را با روند موجود حساب تأییدشدهٔ مشتری دعوت کنید. مشتری و گفتگوی اصلی حفظ می‌شوند.',
      'Ziyaretçiyi var olan doğrulanmış müşteri hesabı süreciyle davet edin. Asıl müşteri ve sohbet korunur.',
    ],
  'Whoever owns this customer can invite them.': [
    'مالک این مشتری می‌تواند او را دعوت کند.',
    'Bu müşterinin sahibi onu davet edebilir.',
  ],
  'This invitation was used or has ended. If you have joined with it, sign in.': [
    'این دعوت استفاده شده یا به پایان رسیده است. اگر با آن پیوسته‌اید، وارد شوید.',
    'Bu davet kullanılmış veya sona ermiş. Onunla katıldıysanız oturum açın.',
  ],
  'Your page at {0}': ['صفحهٔ شما در {0}', '{0} sayfanız'],
  'Open your page at {0}': ['باز کردن صفحهٔ شما در {0}', '{0} sayfanızı açın'],
  Open: ['باز کردن', 'Aç', 'to open something'],
  'You will find here what they share with you. They see that you have joined.': [
    'آنچه با شما به اشتراک می‌گذارند اینجاست. آن‌ها می‌بینند که پیوسته‌اید.',
    'Sizinle paylaştıklarını burada bulursunuz. Katıldığınızı görürler.',
  ],
  Join: ['پیوستن', 'Katıl'],
  'This invitation is for another address': ['این دعوت برای نشانی دیگری است', 'Bu davet başka bir adres için'],
  'You are signed in as': ['شما با این نشانی وارد شده‌اید:', 'Şu adresle oturum açtınız:'],
  'Sign in with another account': ['ورود با حساب دیگر', 'Başka bir hesapla oturum aç'],
  'Nothing is open to you here': ['اینجا چیزی برای شما باز نیست', 'Burada size açık bir şey yok'],
  'Ask whoever you know there for an invitation to this address:': [
    'از کسی که آنجا می‌شناسید بخواهید این نشانی را دعوت کند:',
    'Oradan tanıdığınız birinden bu adrese davet isteyin:',
  ],
  'Nothing is shared with you at the moment. You will find it here.': [
    'اکنون چیزی با شما به اشتراک گذاشته نشده است. آن را اینجا خواهید دید.',
    'Şu anda sizinle paylaşılan bir şey yok. Paylaşılınca burada bulursunuz.',
  ],
  'Check your unconfirmed request': ['درخواست تأییدنشدهٔ خود را بررسی کنید', 'Doğrulanmamış talebinizi denetleyin'],
  'Check this request before submitting again. Its message stays out of browser storage.': [
    'پیش از فرستادن دوباره، این درخواست را بررسی کنید. متن آن در مرورگر ذخیره نمی‌شود.',
    'Yeniden göndermeden önce bu talebi denetleyin. Mesajı tarayıcıda saklanmaz.',
  ],
  Customer: ['مشتری', 'Müşteri'],
  'Light theme': ['نمای روشن', 'Açık tema'],
  'Dark theme': ['نمای تیره', 'Koyu tema'],
  'Sign out': ['خروج', 'Oturumu kapat'],
  'Show that this address is yours': ['نشان دهید این نشانی از آن شماست', 'Bu adresin size ait olduğunu gösterin'],
  'We have mailed you a code:': ['کدی برایتان ایمیل کردیم:', 'Size bir kod gönderdik:'],
  'Then you find here what you were invited to:': [
    'سپس آنچه به آن دعوت شده‌اید را اینجا می‌بینید:',
    'Ardından davet edildiğiniz her şeyi burada bulursunuz:',
  ],
  Code: ['کد', 'Kod'],
  Verify: ['تأیید', 'Doğrula'],
  'Mail me a code': ['کد را برایم ایمیل کنید', 'Bana kod gönder'],

  'Customer portal access': ['دسترسی به پورتال مشتری', 'Müşteri portalı erişimi'],
  'Invite customer': ['دعوت مشتری', 'Müşteriyi davet et'],
  'Reviewed invitation': ['دعوت بازبینی‌شده', 'İncelenmiş davet'],
  'Create customer invitation': ['ساخت دعوت مشتری', 'Müşteri daveti oluştur'],
  'Intended account email': ['ایمیل حساب موردنظر', 'Hedeflenen hesabın e-postası'],
  'Customer-facing label': ['نامی که مشتری می‌بیند', 'Müşterinin göreceği ad'],
  'Invitation lifetime': ['مدت اعتبار دعوت', 'Davetin geçerlilik süresi'],
  '24 hours': ['۲۴ ساعت', '24 saat'],
  '3 days': ['۳ روز', '3 gün'],
  '7 days': ['۷ روز', '7 gün'],
  'I reviewed the original customer, account email and outward label. Case access is not automatic.': [
    'مشتری، ایمیل حساب و نام بیرونی را بازبینی کردم. دسترسی به درخواست‌ها خودکار نیست.',
    'Müşteriyi, hesap e-postasını ve dışa görünen adı inceledim. Taleplere erişim kendiliğinden verilmez.',
  ],
  'This link is available once. Share it with the intended account. No message was sent automatically.': [
    'این پیوند فقط یک بار در دسترس است. آن را به صاحب حساب موردنظر بدهید. پیامی خودکار فرستاده نشد.',
    'Bu bağlantı yalnızca bir kez görünür. Hedeflenen hesapla paylaşın. Otomatik ileti gönderilmedi.',
  ],
  'Open customer invitation': ['باز کردن دعوت مشتری', 'Müşteri davetini aç'],
  'Copy invitation link': ['کپی پیوند دعوت', 'Davet bağlantısını kopyala'],
  'After a lost acknowledgement, check the original receipt. Its secret cannot be recovered; revoke the saved invitation and create a replacement.':
    [
      'پیوند این دعوت دیگر به دست نمی‌آید؛ دعوت ذخیره‌شده را لغو کنید و دعوت تازه‌ای بسازید.',
      'Bu davetin bağlantısı kurtarılamaz; kayıtlı daveti iptal edip yenisini oluşturun.',
    ],
  'Invitation revoked': ['دعوت لغو شد', 'Davet iptal edildi'],
  Expires: ['انقضا', 'Süre sonu'],
  'Invitation joined': ['با این دعوت پیوسته‌اند', 'Davetle katılındı'],
  'Invitation expired': ['دعوت منقضی شده', 'Davetin süresi doldu'],
  'Waiting for account verification': ['در انتظار تأیید حساب', 'Hesap doğrulaması bekleniyor'],
  'Revoke this invitation and its access': ['لغو این دعوت و دسترسی آن', 'Bu daveti ve erişimini iptal et'],
  'Access revoked': ['دسترسی لغو شد', 'Erişim iptal edildi'],
  'Customer account joined': ['حساب مشتری پیوسته است', 'Müşteri hesabı katıldı'],
  'They can no longer open the customer page.': [
    'دیگر نمی‌تواند صفحهٔ مشتری را باز کند.',
    'Artık müşteri sayfasını açamaz.',
  ],
  'Revoke this customer access': ['لغو دسترسی این مشتری', 'Bu müşteri erişimini iptal et'],
})
