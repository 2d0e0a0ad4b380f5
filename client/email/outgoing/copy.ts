import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'All visible statuses': ['همهٔ وضعیت‌های قابل مشاهده', 'Tüm görünür durumlar'],
  'Scheduled: {0}': ['زمان‌بندی‌شده: {0}', 'Zamanlandı: {0}'],
  'Sends after: {0}': ['ارسال پس از: {0}', 'Şundan sonra gönderilir: {0}'],
  Outbox: ['صندوق خروجی', 'Giden kutusu'],
  Sent: ['فرستاده‌شده', 'Gönderilen'],
  'Your outbox is clear': ['صندوق خروجی خالی است', 'Giden kutunuz boş'],
  'No scheduled emails': ['ایمیل زمان‌بندی‌شده‌ای نیست', 'Zamanlanmış e-posta yok'],
  'No sent emails yet': ['هنوز ایمیلی فرستاده نشده', 'Henüz gönderilen e-posta yok'],
  'Open mailbox Sent folder': ['باز کردن پوشهٔ فرستاده‌شدهٔ صندوق', 'Posta kutusunun Gönderilen klasörünü aç'],
  'No outgoing emails': ['ایمیل ارسالی نیست', 'Giden e-posta yok'],
  'What you send from here stays here, with what became of it.': [
    'آنچه از اینجا می‌فرستید همین‌جا می‌ماند، همراه با نتیجه‌اش.',
    'Buradan gönderdikleriniz, sonuçlarıyla birlikte burada kalır.',
  ],
  'Undo send': ['بازگرداندن ارسال', 'Göndermeyi geri al'],
  'Open outgoing': ['باز کردن ارسالی‌ها', 'Gidenleri aç'],
  'Edit and send again': ['ویرایش و ارسال دوباره', 'Düzenle ve yeniden gönder'],
  'Send in your name': ['ارسال به نام خودتان', 'Kendi adınızla gönderin'],
  'The mail server answered:': ['پاسخ سرور ایمیل:', 'E-posta sunucusunun yanıtı:'],
  'The email was not cancelled': ['ایمیل لغو نشد', 'E-posta iptal edilmedi'],
  'Email cancelled': ['ایمیل لغو شد', 'E-posta iptal edildi'],
  'Email sent': ['ایمیل فرستاده شد', 'E-posta gönderildi'],
  'Email scheduled': ['ایمیل زمان‌بندی شد', 'E-posta zamanlandı'],
  'Email queued': ['ایمیل در صف ارسال است', 'E-posta sıraya alındı'],
  'Email queued. Undo available for {0} seconds.': [
    'ایمیل در صف است. تا {0} ثانیه می‌توانید آن را بازگردانید.',
    'E-posta sırada. {0} saniye içinde geri alabilirsiniz.',
  ],
  'Submission has started. Open outgoing email for its current result.': [
    'ارسال آغاز شده است. برای نتیجهٔ کنونی، ایمیل‌های ارسالی را باز کنید.',
    'Gönderim başladı. Güncel sonucu için giden e-postaları açın.',
  ],
  Dismiss: ['بستن', 'Kapat', 'a notice'],
  'No subject': ['بدون موضوع', 'Konu yok'],
  'From:': ['از:', 'Kimden:'],
  'Individual recipient acknowledgement not observed': [
    'تأیید جداگانه‌ای برای این گیرنده دیده نشد',
    'Bu alıcı için ayrı bir onay görülmedi',
  ],
  'Provider acceptance does not confirm recipient delivery. Submission is never repeated automatically.': [
    'پذیرش سرویس ایمیل، رسیدن به گیرنده را تأیید نمی‌کند. ارسال هرگز خودکار تکرار نمی‌شود.',
    'Sağlayıcının kabulü, alıcıya ulaştığını doğrulamaz. Gönderim hiçbir zaman kendiliğinden yinelenmez.',
  ],
  'Submission is unconfirmed. This message will not be sent again automatically.': [
    'نتیجهٔ ارسال نامشخص است. این پیام خودکار دوباره فرستاده نمی‌شود.',
    'Gönderim doğrulanmadı. Bu ileti kendiliğinden yeniden gönderilmez.',
  ],
  'Download original (.eml)': ['دریافت اصل پیام (.eml)', 'Özgün mesajı indir (.eml)'],
  'Copy original to server folder': ['کپی اصل پیام در پوشهٔ سرور', 'Özgün mesajı sunucu klasörüne kopyala'],
  'Delivery and automatic replies': ['تحویل و پاسخ‌های خودکار', 'Teslim ve otomatik yanıtlar'],
  'These reports come from original received emails. They may be forged and do not guarantee delivery. Automatic replies do not count as a human response.':
    [
      'این گزارش‌ها از ایمیل‌های دریافت‌شده می‌آیند. ممکن است جعلی باشند و تحویل را تضمین نمی‌کنند. پاسخ خودکار، پاسخ یک انسان نیست.',
      'Bu raporlar alınan e-postalardan gelir. Sahte olabilirler ve teslimi garanti etmezler. Otomatik yanıtlar bir insanın yanıtı sayılmaz.',
    ],
  'Delivery reported': ['تحویل گزارش شد', 'Teslim bildirildi'],
  'Bounce reported': ['برگشت گزارش شد', 'Geri dönüş bildirildi'],
  'Delivery delay reported': ['تأخیر در تحویل گزارش شد', 'Teslim gecikmesi bildirildi'],
  'Relay reported; final delivery unknown': [
    'انتقال گزارش شد؛ تحویل نهایی نامشخص است',
    'Aktarım bildirildi; son teslim bilinmiyor',
  ],
  'List expansion reported; final delivery unknown': [
    'ارسال به اعضای فهرست گزارش شد؛ تحویل نهایی نامشخص است',
    'Listeye dağıtım bildirildi; son teslim bilinmiyor',
  ],
  'Automatic reply observed': ['پاسخ خودکار دیده شد', 'Otomatik yanıt görüldü'],
  'Unclassified report': ['گزارش دسته‌بندی‌نشده', 'Sınıflandırılmamış rapor'],
  'Read original report': ['خواندن گزارش اصلی', 'Özgün raporu oku'],
})
