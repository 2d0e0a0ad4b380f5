import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Email subject': ['موضوع ایمیل', 'E-posta konusu'],
  Leaves: ['زمان ارسال', 'Gönderim zamanı'],
  Subject: ['موضوع', 'Konu'],
  'Email message': ['متن ایمیل', 'E-posta metni'],
  'Write your message…': ['پیام خود را بنویسید…', 'Mesajınızı yazın…'],
  'Use plain text editor': ['نوشتن به صورت متن ساده', 'Düz metin düzenleyiciyi kullan'],
  'Format email': ['قالب‌بندی ایمیل', 'E-postayı biçimlendir'],

  To: ['به', 'Kime', 'an email'],
  Cc: ['رونوشت', 'Bilgi'],
  Bcc: ['رونوشت مخفی', 'Gizli bilgi'],

  'Reviewed email': ['ایمیل بازبینی‌شده', 'Gözden geçirilen e-posta'],
  'From:': ['از:', 'Kimden:'],
  Attachments: ['پیوست‌ها', 'Ekler'],
  '{0} bytes': ['{0} بایت', '{0} bayt'],
  'Processing limits: 20 recipients, 10 attachments and 7 MiB total message and decoded attachment content.': [
    'محدودیت پردازش: ۲۰ گیرنده، ۱۰ پیوست و در مجموع ۷ مگابایت برای پیام و محتوای پیوست‌ها.',
    'İşleme sınırları: 20 alıcı, 10 ek ve mesajla çözülmüş ekler için toplam 7 MiB.',
  ],
  'I reviewed the recipients, message and attachments.': [
    'گیرندگان، متن و پیوست‌ها را بازبینی کردم.',
    'Alıcıları, mesajı ve ekleri gözden geçirdim.',
  ],

  'Email delivery options': ['گزینه‌های ارسال ایمیل', 'E-posta gönderim seçenekleri'],
  'Send timing': ['زمان ارسال', 'Gönderim zamanı'],
  'Send after review': ['ارسال پس از بازبینی', 'Gözden geçirdikten sonra gönder'],
  'Schedule send': ['ارسال زمان‌بندی‌شده', 'Göndermeyi zamanla'],
  'Undo send window': ['مهلت برگرداندن ارسال', 'Göndermeyi geri alma süresi'],
  'No delay': ['بدون تأخیر', 'Gecikme yok'],
  '{0} seconds': ['{0} ثانیه', '{0} saniye'],
  'Scheduled date and time': ['تاریخ و ساعت ارسال', 'Planlanan tarih ve saat'],
  'Schedule time zone': ['منطقهٔ زمانی ارسال', 'Planlama saat dilimi'],
  'Choose a valid date and time in this time zone.': [
    'تاریخ و ساعتی انتخاب کنید که در این منطقهٔ زمانی وجود دارد.',
    'Bu saat diliminde geçerli bir tarih ve saat seçin.',
  ],
  'You can cancel queued mail before submission starts. Scheduled mail needs the server to be running at its due time.':
    [
      'ایمیل در صف را تا پیش از آغاز ارسال می‌توانید لغو کنید. برای ایمیل زمان‌بندی‌شده سرور باید در زمان مقرر روشن باشد.',
      'Sıradaki e-postayı gönderim başlamadan iptal edebilirsiniz. Zamanlanan e-posta için sunucunun o saatte çalışıyor olması gerekir.',
    ],

  'Choose workspace people': ['انتخاب از افراد ورکاسپیس', 'Çalışma alanından kişi seç'],
  'Choose a recipient role, then add a current workspace person. Review everyone before sending.': [
    'نوع گیرنده را انتخاب کنید و سپس افراد ورکاسپیس را بیفزایید. پیش از ارسال همه را بازبینی کنید.',
    'Alıcı türünü seçin, sonra çalışma alanından birini ekleyin. Göndermeden önce herkesi gözden geçirin.',
  ],
  'Choose the people who may receive your automatic reply.': [
    'افرادی را انتخاب کنید که می‌توانند پاسخ خودکار شما را دریافت کنند.',
    'Otomatik yanıtınızı alabilecek kişileri seçin.',
  ],
  'Recipient role': ['نوع گیرنده', 'Alıcı türü'],
  'Search workspace name or email…': ['جستجوی نام یا ایمیل در ورکاسپیس…', 'Çalışma alanında ad veya e-posta ara…'],
  'Selected recipients': ['گیرندگان انتخاب‌شده', 'Seçilen alıcılar'],
  'Selected contacts': ['مخاطبان انتخاب‌شده', 'Seçilen kişiler'],
  'Workspace people': ['افراد ورکاسپیس', 'Çalışma alanındaki kişiler'],
  'Done choosing recipients': ['پایان انتخاب گیرندگان', 'Alıcı seçimini bitir'],
  'Done choosing contacts': ['پایان انتخاب مخاطبان', 'Kişi seçimini bitir'],
})
