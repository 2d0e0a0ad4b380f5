import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Original copies': ['کپی‌های اصلی', 'Özgün kopyalar', 'of sent emails'],
  'Original outgoing copies in this folder': ['کپی‌های اصلی ارسالی در این پوشه', 'Bu klasördeki özgün giden kopyalar'],
  'These exact observed outgoing locations retain the original outgoing message and its current access. No incoming message is created.':
    [
      'این‌ها کپی‌های دقیق پیام ارسالی در سرور هستند و دسترسی کنونی آن را دارند. پیام ورودی تازه‌ای ساخته نمی‌شود.',
      'Bunlar giden mesajın sunucudaki birebir kopyalarıdır ve geçerli erişimini korur. Gelen bir mesaj oluşturulmaz.',
    ],
  'More original copies': ['کپی‌های اصلی بیشتر', 'Daha fazla özgün kopya'],
  'Original bytes observed': ['اصل پیام بی‌تغییر دیده شد', 'Özgün içerik görüldü'],
  'Copy acknowledged; current presence unobserved': [
    'کپی تأیید شد؛ وجود کنونی‌اش دیده نشده است',
    'Kopya onaylandı; şu an orada olup olmadığı görülmedi',
  ],
  'Original copy from an earlier connection; current location unqualified': [
    'کپی اصلی از اتصال پیشین؛ محل کنونی بررسی نشده است',
    'Önceki bağlantıdan özgün kopya; geçerli konumu doğrulanmadı',
  ],
  'Read original outgoing message': ['خواندن پیام اصلی ارسالی', 'Özgün giden mesajı oku'],
  'Manage original server location': ['مدیریت محل اصلی در سرور', 'Özgün sunucu konumunu yönet'],
  'Original outgoing server action': ['کار روی کپی اصلی در سرور', 'Özgün giden mesaj için sunucu işlemi'],
  'One action on this exact original server location. The email will not be sent again.': [
    'یک کار روی همین کپی در سرور. ایمیل دوباره فرستاده نمی‌شود.',
    'Yalnızca bu sunucu kopyası üzerinde tek bir işlem. E-posta yeniden gönderilmez.',
  ],
  'Check original server state': ['بررسی وضعیت در سرور', 'Sunucudaki durumu denetle'],
  'Original server action': ['کار در سرور', 'Sunucu işlemi'],
  'Exact observed destination': ['پوشهٔ مقصد', 'Hedef klasör'],
  'Choose observed server folder': ['پوشه‌ای از سرور انتخاب کنید', 'Sunucu klasörü seçin'],
  'Confirm one original action': ['تأیید این کار', 'Bu işlemi onayla'],
  'Mark read': ['علامت‌گذاری به‌عنوان خوانده‌شده', 'Okundu olarak işaretle'],
  'Mark unread': ['علامت‌گذاری به‌عنوان خوانده‌نشده', 'Okunmadı olarak işaretle'],
  Read: ['خوانده‌شده', 'Okundu'],
  Unread: ['خوانده‌نشده', 'Okunmamış'],
  'Read state unobserved': ['وضعیت خواندن دیده نشده است', 'Okunma durumu görülmedi'],
  'This copy is not on the mail server any more': [
    'این کپی دیگر در سرور ایمیل نیست',
    'Bu kopya artık e-posta sunucusunda yok',
  ],
  'The mail server did not answer': ['سرور ایمیل پاسخ نداد', 'E-posta sunucusu yanıt vermedi'],
  'Copy original to server folder': ['کپی اصل پیام در پوشهٔ سرور', 'Özgün mesajı sunucu klasörüne kopyala'],
  'The exact message that was sent is kept there, also for other mail programs. It is not sent again.': [
    'همان پیامی که فرستاده شد آنجا می‌ماند، برای برنامه‌های دیگر ایمیل هم. دوباره فرستاده نمی‌شود.',
    'Gönderilen mesajın aynısı orada saklanır; diğer e-posta programları da görür. Yeniden gönderilmez.',
  ],
  'Copied to {0}': ['در {0} کپی شد', '{0} klasörüne kopyalandı'],
  'Original action and review paths': ['کار اصلی و محل‌های کنونی', 'Özgün işlem ve geçerli konumlar'],
  'Since then': ['از آن پس', 'O zamandan beri'],
  'and {0} more': ['و {0} مورد دیگر', 've {0} tane daha', 'mails'],
  'Not in this mailbox any more': ['دیگر در این صندوق نیست', 'Artık bu posta kutusunda değil', 'a mail'],
  'Qualify original outgoing locations after rename': [
    'بررسی کپی‌های اصلی پس از تغییر نام',
    'Yeniden adlandırmadan sonra özgün konumları doğrula',
  ],
  'After the path review, check the exact original UID and bytes. No message is sent, moved or copied by this action.':
    [
      'شماره و محتوای دقیق هر کپی بررسی می‌شود. با این کار پیامی فرستاده، جابه‌جا یا کپی نمی‌شود.',
      'Her kopyanın numarası ve içeriği denetlenir. Bu işlem hiçbir mesajı göndermez, taşımaz veya kopyalamaz.',
    ],
  'Check translated original location': ['بررسی محل تازه', 'Yeni konumu denetle'],
})
