import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'All visible statuses': ['همهٔ وضعیت‌ها', 'Tüm durumlar'],
  'Scheduled: {0}': ['زمان‌بندی‌شده: {0}', 'Zamanlandı: {0}'],
  'Sends after: {0}': ['ارسال پس از: {0}', 'En erken gönderim: {0}'],
  Outbox: ['صندوق خروجی', 'Giden kutusu'],
  Sent: ['فرستاده‌شده', 'Gönderilen'],
  'Your outbox is clear': ['صندوق خروجی خالی است', 'Giden kutunuz boş'],
  'No scheduled emails': ['ایمیل زمان‌بندی‌شده‌ای نیست', 'Zamanlanmış e-posta yok'],
  'No sent emails yet': ['هنوز ایمیلی فرستاده نشده', 'Henüz gönderilen e-posta yok'],
  'Open mailbox Sent folder': ['باز کردن پوشهٔ فرستاده‌شدهٔ صندوق', 'Posta kutusunun Gönderilen klasörünü aç'],
  'No outgoing emails': ['ایمیل ارسالی نیست', 'Giden e-posta yok'],
  'What you send from here stays here, with what became of it.': [
    'آنچه از اینجا می‌فرستید همین‌جا می‌ماند، همراه با نتیجه‌اش.',
    'Buradan gönderdikleriniz ve sonuçları burada görünür.',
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
    'Gönderiliyor. Sonucuna giden e-postalardan bakın.',
  ],
  Dismiss: ['بستن', 'Kapat', 'a notice'],
  'No subject': ['بدون موضوع', 'Konu yok'],
  'From:': ['از:', 'Kimden:'],
  'Individual recipient acknowledgement not observed': [
    'هنوز خبری از این گیرنده نیست',
    'Bu alıcıya ulaşıp ulaşmadığı bilinmiyor',
  ],
  'Provider acceptance does not confirm recipient delivery. Submission is never repeated automatically.': [
    'فرستاده شدن ایمیل به معنای رسیدن آن نیست. ایمیل خودبه‌خود دوباره فرستاده نمی‌شود.',
    'Sunucunun e-postayı alması, alıcıya ulaştığı anlamına gelmez. Hiçbir e-posta kendiliğinden ikinci kez gönderilmez.',
  ],
  'Submission is unconfirmed. This message will not be sent again automatically.': [
    'معلوم نیست این ایمیل فرستاده شده باشد. خودبه‌خود دوباره فرستاده نمی‌شود.',
    'Gidip gitmediği belli değil. Kendiliğinden yeniden gönderilmez.',
  ],
  'Download original (.eml)': ['دانلود ایمیل (.eml)', 'İndir (.eml)'],
  'Copy original to server folder': ['کپی در پوشهٔ سرور', 'Sunucudaki bir klasöre kopyala'],
  'Delivery and automatic replies': ['تحویل و پاسخ‌های خودکار', 'Ulaştı mı, otomatik yanıt geldi mi'],
  'These reports come from original received emails. They may be forged and do not guarantee delivery. Automatic replies do not count as a human response.':
    [
      'این گزارش‌ها با ایمیل رسیده‌اند و شاید جعلی باشند. پاسخ خودکار را کسی ننوشته است.',
      'Bunlar gelen e-postalardan anlaşılır; kesin değildir. Otomatik yanıtlar gerçek yanıt sayılmaz.',
    ],
  'Delivery reported': ['رسید', 'Ulaştığı bildirildi'],
  'Bounce reported': ['برگشت خورد', 'Geri döndü'],
  'Delivery delay reported': ['با تأخیر می‌رسد', 'Gecikiyor'],
  'Relay reported; final delivery unknown': [
    'به سرور دیگری رفت؛ معلوم نیست رسیده باشد',
    'Başka bir sunucuya iletildi, ulaştığı bilinmiyor',
  ],
  'List expansion reported; final delivery unknown': [
    'برای اعضای فهرست فرستاده شد؛ معلوم نیست به همه رسیده باشد',
    'Listeye dağıtıldı, ulaştığı bilinmiyor',
  ],
  'Automatic reply observed': ['پاسخ خودکار', 'Otomatik yanıt geldi'],
  'Unclassified report': ['گزارش دیگر', 'Başka bir bildirim'],
  'Read original report': ['خواندن گزارش', 'Bildirimi oku'],
})
