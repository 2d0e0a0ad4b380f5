import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'New email': ['ایمیل جدید', 'Yeni e-posta'],
  From: ['از', 'Kimden', 'an email'],
  'Choose a sender': ['انتخاب فرستنده', 'Bir gönderen seçin'],
  To: ['به', 'Kime', 'an email'],
  Cc: ['رونوشت', 'Bilgi'],
  Subject: ['موضوع', 'Konu'],
  Attachments: ['پیوست‌ها', 'Ekler'],
  '“{0}” is no email address.': ['«{0}» نشانی ایمیل نیست.', '“{0}” bir e-posta adresi değil.'],
  'Choose workspace people': ['انتخاب از افراد ورکاسپیس', 'Çalışma alanından kişi seç'],

  '{0} has answered this in the meantime: {1}': [
    '{0} در این میان به این پاسخ داده است: {1}',
    '{0} bu arada buna yanıt verdi: {1}',
  ],

  // What belongs to the record of a customer
  About: ['دربارهٔ', 'Konusu'],
  Purpose: ['کاربرد', 'Amaç'],
  'Service replies': ['پاسخ‌های خدمات', 'Hizmet mesajları'],
  Marketing: ['بازاریابی', 'Tanıtım', 'purpose of a message'],
  'Choose recipients': ['انتخاب گیرندگان', 'Alıcıları seç'],
  'Customer and participants': ['مشتری و افراد پرونده', 'Müşteri ve katılımcılar'],
  'Nobody here wants such messages any more.': [
    'این مشتری دیگر چنین پیام‌هایی نمی‌خواهد.',
    'Bu müşteride kimse artık bu tür mesajları istemiyor.',
  ],
  'Nobody here has agreed to such messages. Note what they say of them on the page of the customer.': [
    'این مشتری با دریافت چنین پیام‌هایی موافقت نکرده است. اگر موافق است، در صفحهٔ او ثبت کنید.',
    'Bu müşteride kimse bu tür mesajlara izin vermedi. İzin verirlerse müşterinin sayfasına yazın.',
  ],
  'Nobody here has an email address that you can see.': [
    'هیچ‌کس در اینجا نشانی ایمیلی ندارد که شما ببینید.',
    'Burada görebileceğiniz bir e-posta adresi olan kimse yok.',
  ],
  '“{0}” belongs neither to the customer nor to a participant.': [
    '«{0}» نه نشانی مشتری است و نه نشانی کسی از این پرونده.',
    '“{0}” ne müşteriye ne de bir katılımcıya ait.',
  ],
  'This exact email contact needs consent or source review.': [
    'رضایت این نشانی را بررسی کنید.',
    'Bu e-posta adresi için izin kaydedilmemiş ya da adres değişmiş.',
  ],
  'This response asks the customer for information or a reply': [
    'از مشتری پاسخ یا اطلاعاتی می‌خواهیم',
    'Müşteriden bir yanıt veya bilgi bekliyorum',
  ],

  // What is quoted
  'On {0}, {1} wrote:': ['{1} در {0} نوشت:', '{1}, {0} tarihinde yazdı:'],
  '{0} wrote:': ['{0} نوشت:', '{0} yazdı:'],
  'Forwarded email': ['ایمیل هدایت‌شده', 'İletilen e-posta'],
  'This email cannot be quoted. Save its original and attach that.': [
    'متن این ایمیل را نمی‌توان آورد. خود آن را ذخیره و پیوست کنید.',
    'Bu e-posta alıntılanamıyor. İndirip ek olarak gönderin.',
  ],
  'Not passed on, as it could do harm: {0}': [
    'فرستاده نشد، چون می‌تواند آسیب برساند: {0}',
    'Zarar verebileceği için iletilmedi: {0}',
  ],
  'Leave out what is quoted': ['حذف متن نقل‌شده', 'Alıntıyı çıkar'],

  // Keeping it
  Saved: ['ذخیره شد', 'Kaydedildi'],
  'Kept on this device until you are connected': [
    'تا وصل شدن دوباره روی این دستگاه می‌ماند',
    'Bağlanana kadar bu cihazda duruyor',
  ],
  'Not saved': ['ذخیره نشده', 'Kaydedilmedi'],
  'Discard draft': ['دور انداختن پیش‌نویس', 'Taslağı sil'],
  'Draft discarded': ['پیش‌نویس دور انداخته شد', 'Taslak silindi'],
  'This draft was also changed elsewhere. What you have written here is a draft of its own now.': [
    'این پیش‌نویس در جای دیگری هم تغییر کرده است. آنچه اینجا نوشته‌اید اکنون پیش‌نویس جداگانه‌ای است.',
    'Bu taslak başka bir yerde de değişti. Burada yazdıklarınız artık ayrı bir taslak.',
  ],
  'This draft was sent or discarded elsewhere. What you write here is a new one.': [
    'این پیش‌نویس در جای دیگری فرستاده یا دور انداخته شده است. آنچه اینجا می‌نویسید پیش‌نویس تازه‌ای است.',
    'Bu taslak başka bir yerde gönderildi ya da silindi. Burada yazdıklarınız yeni bir taslak.',
  ],
  'Open the other one': ['باز کردن آن یکی', 'Diğerini aç'],
  'This mailbox is closed to you now. Your draft is there again when it opens.': [
    'دیگر به این صندوق ایمیل دسترسی ندارید. هرگاه دسترسی برگردد، پیش‌نویس شما هم هست.',
    'Bu posta kutusuna artık erişiminiz yok. Erişim dönünce taslağınız yine orada olacak.',
  ],

  // Sending
  Review: ['بررسی', 'Kontrol et', 'of an email'],
  'No subject': ['بدون موضوع', 'Konu yok'],
  'This email has no subject.': ['این ایمیل موضوع ندارد.', 'Bu e-postanın konusu yok.'],
  'This email is on its way already.': ['این ایمیل در راه است.', 'Bu e-posta zaten yolda.'],
  'Keep writing': ['ادامهٔ نوشتن', 'Yazmaya devam et'],
  'Send timing': ['زمان ارسال', 'Ne zaman gönderilsin'],
  'No delay': ['بدون تأخیر', 'Gecikme yok'],
  '{0} seconds to undo': ['{0} ثانیه برای برگرداندن', 'Geri almak için {0} saniye'],
  'Connect email': ['اتصال ایمیل', 'E-posta bağla'],
  'You need a mailbox to write from. Connect one first.': [
    'برای نوشتن به یک صندوق ایمیل نیاز دارید. نخست یکی را وصل کنید.',
    'Yazmak için bir posta kutusu gerekir. Önce birini bağlayın.',
  ],
  'Send later': ['ارسال در زمانی دیگر', 'Daha sonra gönder'],
  'Open the customer “{0}”': ['باز کردن مشتری «{0}»', '“{0}” müşterisini aç'],
})
