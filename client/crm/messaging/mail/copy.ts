import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Connected email': ['ایمیل‌های متصل', 'Bağlı e-postalar'],
  'Case email history': ['تاریخچهٔ ایمیل پرونده', 'Kayıt e-posta geçmişi'],
  'New email': ['ایمیل جدید', 'Yeni e-posta'],
  'No visible case email.': ['ایمیل قابل مشاهده‌ای نیست.', 'Görünür e-posta yok.'],
  'There is email about this in a mailbox that you may not read.': [
    'ایمیلی در این باره در صندوقی هست که اجازهٔ خواندنش را ندارید.',
    'Bununla ilgili, okuma izniniz olmayan bir posta kutusunda e-posta var.',
  ],
  'There is email about this in a mailbox that you may not read. {0} can.': [
    'ایمیلی در این باره در صندوقی هست که اجازهٔ خواندنش را ندارید. این افراد می‌توانند: {0}.',
    'Bununla ilgili, okuma izniniz olmayan bir posta kutusunda e-posta var. Okuyabilenler: {0}.',
  ],
  '{0} is in charge here, but may not read this email.': [
    '{0} مسئول این مورد است، ولی اجازهٔ خواندن این ایمیل‌ها را ندارد.',
    'Burada sorumlu {0}, ancak bu e-postayı okuma izni yok.',
  ],
  'More emails': ['ایمیل‌های بیشتر', 'Daha fazla e-posta'],
  'Customer association needs review': ['ارتباط با مشتری نیازمند بازبینی است', 'Müşteri ilişkisi incelenmeli'],
  Received: ['دریافت', 'Alındı'],
  'Sent automatically': ['خودکار فرستاده شد', 'Otomatik gönderildi'],
  Sent: ['فرستاده‌شده', 'Gönderilen'],
  'No subject': ['بدون موضوع', 'Konu yok'],
  'Unknown sender': ['فرستنده ناشناس', 'Bilinmeyen gönderen'],
  Reply: ['پاسخ', 'Yanıtla', 'to answer'],
  'Reply-All': ['پاسخ به همه', 'Tümünü yanıtla'],

  Mailbox: ['صندوق ایمیل', 'Posta kutusu'],
  'Messages from mailboxes you are authorized to read.': [
    'پیام‌های صندوق‌هایی که اجازهٔ خواندنشان را دارید.',
    'Okuma izniniz olan posta kutularındaki iletiler.',
  ],
  'No readable mailbox is available.': ['صندوقی که بتوانید بخوانید نیست.', 'Okuyabileceğiniz bir posta kutusu yok.'],
  'Connect one, or ask whoever manages a shared one to let you in.': [
    'یکی را وصل کنید، یا از مدیر یک صندوق مشترک بخواهید شما را راه دهد.',
    'Bir tane bağlayın ya da ortak bir kutuyu yönetenden sizi eklemesini isteyin.',
  ],
  'Connect mailbox': ['اتصال صندوق', 'Posta kutusu bağla'],
  'No messages have been retrieved from this mailbox.': [
    'پیامی از این صندوق دریافت نشده است.',
    'Bu posta kutusundan alınmış ileti yok.',
  ],
  'Waiting for an answer': ['در انتظار پاسخ', 'Yanıt bekliyor'],
  'All others': ['بقیه', 'Diğerleri'],

  'Case participants': ['مشارکت‌کنندگان پرونده', 'Kayıt katılımcıları'],
  'Add participant': ['افزودن مشارکت‌کننده', 'Katılımcı ekle'],
  'Edit participant': ['ویرایش مشارکت‌کننده', 'Katılımcıyı düzenle'],
  'Retire association': ['پایان مشارکت', 'Katılımı sonlandır'],
  'Reviewed company relationship': ['رابطهٔ بازبینی‌شدهٔ شرکت', 'İncelenmiş şirket ilişkisi'],
  'Needs review before new email': ['پیش از ایمیل تازه بازبینی شود', 'Yeni e-postadan önce incelenmeli'],
  'The case customer is primary. Other existing people or companies can be associated deliberately; their contact methods and consent stay in the shared phone book.':
    [
      'مشتری پرونده طرف اصلی است. افراد و شرکت‌های دیگر را می‌توان آگاهانه افزود؛ راه‌های تماس و رضایت آن‌ها در دفتر تلفن مشترک می‌ماند.',
      'Kaydın müşterisi asıldır. Diğer kişi ve şirketler bilerek eklenebilir; iletişim bilgileri ve onayları ortak telefon rehberinde kalır.',
    ],

  'Connect record': ['اتصال', 'Kaydı bağla'],
  'Remove connection': ['برداشتن ارتباط', 'Bağlantıyı kaldır'],
  '“{0}” was not changed': ['«{0}» تغییر نکرد', '“{0}” değiştirilmedi'],
  'New ticket': ['درخواست جدید', 'Yeni talep'],
  'Connected cases': ['پرونده‌های متصل', 'Bağlı kayıtlar'],
  'Connect existing case': ['اتصال پروندهٔ موجود', 'Var olan kaydı bağla'],
  'This email and its whole conversation then also stand at the record, for those who may read this mailbox.': [
    'آنگاه این ایمیل با همهٔ گفتگوی آن نزد پرونده هم دیده می‌شود، برای کسانی که این صندوق را می‌خوانند.',
    'Bu e-posta ve tüm yazışması artık kayıtta da görünür; bu posta kutusunu okuyabilenler için.',
  ],
  '{0} has answered, it has not left yet': ['{0} پاسخ داده، هنوز ارسال نشده', '{0} yanıtladı, henüz gönderilmedi'],
  '{0} has answered, it may not have left': [
    '{0} پاسخ داده، شاید ارسال نشده باشد',
    '{0} yanıtladı, gönderilmemiş olabilir',
  ],
  'Leaves {0}': ['ارسال: {0}', 'Gönderim: {0}'],
})
