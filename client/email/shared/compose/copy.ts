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

  'Reviewed email': ['ایمیل', 'E-postanız'],
  'From:': ['از:', 'Kimden:'],
  Attachments: ['پیوست‌ها', 'Ekler'],
  '{0} bytes': ['{0} بایت', '{0} bayt'],
  'Processing limits: 20 recipients, 10 attachments and 7 MiB total message and decoded attachment content.': [
    'حداکثر ۲۰ گیرنده، ۱۰ پیوست و در مجموع ۷ مگابایت.',
    'En çok 20 alıcı ve 10 ek. Metin ve ekler birlikte en çok 7 MB.',
  ],
  'I reviewed the recipients, message and attachments.': [
    'گیرندگان، متن و پیوست‌ها را بررسی کردم.',
    'Alıcıları, metni ve ekleri kontrol ettim.',
  ],

  'Email delivery options': ['گزینه‌های ارسال ایمیل', 'Gönderim seçenekleri'],
  'Send timing': ['زمان ارسال', 'Ne zaman gönderilsin'],
  'Send after review': ['ارسال', 'Şimdi gönder'],
  'Schedule send': ['ارسال زمان‌بندی‌شده', 'Daha sonra gönder'],
  'Undo send window': ['مهلت برگرداندن ارسال', 'Geri almak için süre'],
  'No delay': ['بدون تأخیر', 'Gecikme yok'],
  '{0} seconds': ['{0} ثانیه', '{0} saniye'],
  'Scheduled date and time': ['تاریخ و ساعت ارسال', 'Tarih ve saat'],
  'Schedule time zone': ['منطقهٔ زمانی ارسال', 'Saat dilimi'],
  'Choose a valid date and time in this time zone.': [
    'تاریخ و ساعتی انتخاب کنید که در این منطقهٔ زمانی وجود دارد.',
    'Bu saat diliminde geçerli bir tarih ve saat seçin.',
  ],
  'You can cancel queued mail before submission starts. Scheduled mail needs the server to be running at its due time.':
    ['تا پیش از ارسال می‌توانید آن را لغو کنید.', 'E-posta gidene kadar vazgeçebilirsiniz.'],

  'Choose workspace people': ['انتخاب از افراد ورکاسپیس', 'Çalışma alanından kişi seç'],
  'Choose a recipient role, then add a current workspace person. Review everyone before sending.': [
    'نوع گیرنده را انتخاب کنید و سپس افراد ورکاسپیس را بیفزایید.',
    'Kime, Bilgi veya Gizli bilgi seçin, sonra kişiyi ekleyin.',
  ],
  'Choose the people who may receive your automatic reply.': [
    'افرادی را انتخاب کنید که می‌توانند پاسخ خودکار شما را دریافت کنند.',
    'Otomatik yanıtınızı alabilecek kişileri seçin.',
  ],
  'Recipient role': ['نوع گیرنده', 'Alıcı türü'],
  'Search workspace name or email…': ['جستجوی نام یا ایمیل در ورکاسپیس…', 'Ad veya e-posta ara…'],
  'Selected recipients': ['گیرندگان انتخاب‌شده', 'Seçilen alıcılar'],
  'Selected contacts': ['مخاطبان انتخاب‌شده', 'Seçilen kişiler'],
  'Workspace people': ['افراد ورکاسپیس', 'Çalışma alanındaki kişiler'],
  'Done choosing recipients': ['پایان انتخاب گیرندگان', 'Tamam'],
  'Done choosing contacts': ['پایان انتخاب مخاطبان', 'Tamam'],
})
