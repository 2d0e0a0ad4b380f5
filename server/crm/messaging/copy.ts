import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'There is a new answer: {0}': ['پاسخ تازه‌ای هست: {0}', 'Yeni bir yanıt var: {0}'],
  'This is shared with you now: {0}': ['با شما به اشتراک گذاشته شد: {0}', 'Artık sizinle paylaşılıyor: {0}'],
  '{0} has answered you': ['{0} به شما پاسخ داد', '{0} size yanıt verdi'],
  'Read the answer': ['خواندن پاسخ', 'Yanıtı oku'],
  '{0} has shared something with you': ['{0} چیزی را با شما به اشتراک گذاشت', '{0} sizinle bir şey paylaştı'],
  'See what is shared': ['دیدن آن', 'Paylaşılanı gör'],
  'If you want no more news from us, answer with this one word: unsubscribe': [
    'اگر دیگر از ما خبری نمی‌خواهید، فقط همین یک واژه را پاسخ دهید: لغو',
    'Bizden artık haber almak istemiyorsanız yalnızca şu sözcükle yanıt verin: iptal',
  ],
  'New message from a customer': ['پیام جدید از مشتری', 'Müşteriden yeni mesaj'],
  'New email for {0}': ['ایمیل تازه برای {0}', '{0} için yeni e-posta'],
  'A customer has written: does your planned answer still fit?': [
    'مشتری پیام داده است: آیا پاسخ زمان‌بندی‌شدهٔ شما هنوز مناسب است؟',
    'Bir müşteri yazdı: planladığınız yanıt hâlâ uygun mu?',
  ],
  'There is no such variable, and it would go out as it is typed: {0}': [
    'این متغیر وجود ندارد و همان‌گونه که نوشته شده فرستاده می‌شود: {0}',
    'Böyle bir değişken yok, olduğu gibi gönderilir: {0}',
  ],
  'The text messages of this workspace are switched off.': [
    'پیامک‌های این ورکاسپیس خاموش است.',
    'Bu çalışma alanında SMS gönderimi kapalı.',
  ],
  'Its line sends no texts any more. Choose another one.': [
    'خط آن دیگر پیامک نمی‌فرستد. خط دیگری انتخاب کنید.',
    'Bu hattan artık SMS gönderilemiyor. Başka bir hat seçin.',
  ],
  'No text from there reaches this number.': [
    'پیامک از آنجا به این شماره نمی‌رسد.',
    'Bu hattan o numaraya SMS gönderilemiyor.',
  ],
  'They have not agreed to such messages.': [
    'با چنین پیام‌هایی موافقت نکرده است.',
    'Müşteri bu tür mesajlara izin vermedi.',
  ],
  'A message was not sent': ['پیامی ارسال نشد', 'Bir mesaj gönderilmedi'],
  'An email by {0} was not sent, as they may not send it any more': [
    'ایمیلی از {0} ارسال نشد، چون دیگر اجازهٔ ارسال آن را ندارد',
    '{0} tarafından yazılan bir e-posta gönderilmedi, çünkü artık gönderme izni yok',
  ],
  'A message may not have been sent': ['شاید پیامی ارسال نشده باشد', 'Bir mesaj gönderilmemiş olabilir'],
  'The customer has written.': ['مشتری پیام داده است.', 'Müşteri yazdı.'],
  'A message here can have {0} characters at most.': [
    'پیام در اینجا حداکثر {0} نویسه دارد.',
    'Buradaki bir mesaj en fazla {0} karakter olabilir.',
  ],
  'This time is over. Choose a later one.': [
    'این زمان گذشته است. زمان دیرتری انتخاب کنید.',
    'Bu saat geçti. Daha geç bir saat seçin.',
  ],
  'This message has gone out already.': ['این پیام پیش‌تر ارسال شده است.', 'Bu mesaj zaten gönderildi.'],
  'The customer cannot follow this any more': [
    'مشتری دیگر نمی‌تواند این را دنبال کند',
    'Bu talep artık müşteriyle paylaşılmıyor',
  ],
  'The customer writes about this ticket on their own page, where they would find it no more. Revoke their access before you give it to another customer.':
    [
      'مشتری دربارهٔ این تیکت در صفحهٔ خودش می‌نویسد و دیگر آن را آنجا پیدا نمی‌کرد. پیش از آنکه آن را به مشتری دیگری بدهید، دسترسی او را لغو کنید.',
      'Müşteri bu talep hakkında kendi sayfasında yazıyor ve onu orada artık bulamazdı. Talebi başka bir müşteriye vermeden önce erişimini kaldırın.',
    ],
  'The customer writes about this ticket on their own page, and could not go on in that of another customer. Merge the other ticket into this one, or revoke their access first.':
    [
      'مشتری دربارهٔ این تیکت در صفحهٔ خودش می‌نویسد و نمی‌تواند در تیکت مشتری دیگری ادامه دهد. تیکت دیگر را در این یکی ادغام کنید، یا اول دسترسی او را لغو کنید.',
      'Müşteri bu talep hakkında kendi sayfasında yazıyor ve başka bir müşterinin talebinde devam edemez. Diğer talebi bununla birleştirin veya önce erişimini kaldırın.',
    ],
  'This conversation is closed. You can still read it.': [
    'این گفتگو بسته است. هنوز می‌توانید آن را بخوانید.',
    'Bu sohbet kapalı. Hâlâ okuyabilirsiniz.',
  ],
  'New requests are not taken here at the moment.': [
    'اکنون اینجا درخواست تازه پذیرفته نمی‌شود.',
    'Burada şu anda yeni talep alınmıyor.',
  ],
  'You have opened many requests today. Please go on in one of them.': [
    'امروز درخواست‌های زیادی ثبت کرده‌اید. لطفاً در یکی از آن‌ها ادامه دهید.',
    'Bugün çok sayıda talep açtınız. Lütfen bunlardan birinde devam edin.',
  ],
  'This account no longer belongs to the customer of the ticket.': [
    'این حساب دیگر به مشتری این درخواست تعلق ندارد.',
    'Bu hesap artık talebin müşterisine ait değil.',
  ],
  '“{0}” does not let us in any more': ['«{0}» دیگر اجازهٔ ورود نمی‌دهد', '“{0}” hesabına girilemiyor'],
  'No text messages leave or come in there until somebody enters what opens it.': [
    'تا وقتی اطلاعات ورود آن وارد نشود، پیامکی از آن نمی‌رود و نمی‌رسد.',
    'Giriş bilgileri yeniden girilene kadar oradan SMS gönderilemez ve alınamaz.',
  ],
})
