import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Original copies': ['کپی‌های اصلی', 'Gönderilenlerin kopyaları', 'of sent emails'],
  'Original outgoing copies in this folder': ['کپی‌های اصلی ارسالی در این پوشه', 'Bu klasördeki gönderilmiş e-postalar'],
  'These exact observed outgoing locations retain the original outgoing message and its current access. No incoming message is created.':
    [
      'این‌ها کپی‌های دقیق پیام ارسالی در سرور هستند و دسترسی کنونی آن را دارند. پیام ورودی تازه‌ای ساخته نمی‌شود.',
      'Bunlar, gönderdiğiniz e-postaların sunucudaki kopyalarıdır.',
    ],
  'More original copies': ['کپی‌های اصلی بیشتر', 'Daha fazla'],
  'Original bytes observed': ['اصل پیام بی‌تغییر دیده شد', 'Kopya orada'],
  'Copy acknowledged; current presence unobserved': [
    'کپی تأیید شد؛ وجود کنونی‌اش دیده نشده است',
    'Kopyalandı, hâlâ orada mı bilinmiyor',
  ],
  'Original copy from an earlier connection; current location unqualified': [
    'کپی اصلی از اتصال پیشین؛ محل کنونی بررسی نشده است',
    'Eski bir bağlantıdan kalma kopya, şimdi nerede olduğu bilinmiyor',
  ],
  'Read original outgoing message': ['خواندن پیام اصلی ارسالی', 'E-postayı oku'],
  'Manage original server location': ['مدیریت محل اصلی در سرور', 'Sunucudaki yerini değiştir'],
  'Original outgoing server action': ['کار روی کپی اصلی در سرور', 'Gönderilmiş e-postayı taşı veya işaretle'],
  'One action on this exact original server location. The email will not be sent again.': [
    'یک کار روی همین کپی در سرور. ایمیل دوباره فرستاده نمی‌شود.',
    'Yalnızca bu kopya değişir. E-posta yeniden gönderilmez.',
  ],
  'Check original server state': ['بررسی وضعیت در سرور', 'Sunucudaki durumuna bak'],
  'Original server action': ['کار در سرور', 'Ne yapılsın'],
  'Exact observed destination': ['پوشهٔ مقصد', 'Klasör'],
  'Choose observed server folder': ['پوشه‌ای از سرور انتخاب کنید', 'Klasör seçin'],
  'Confirm one original action': ['تأیید این کار', 'Uygula'],
  'Mark read': ['علامت‌گذاری به‌عنوان خوانده‌شده', 'Okundu olarak işaretle'],
  'Mark unread': ['علامت‌گذاری به‌عنوان خوانده‌نشده', 'Okunmadı olarak işaretle'],
  Read: ['خوانده‌شده', 'Okundu'],
  Unread: ['خوانده‌نشده', 'Okunmamış'],
  'Read state unobserved': ['وضعیت خواندن دیده نشده است', 'Okunup okunmadığı bilinmiyor'],
  'This copy is not on the mail server any more': [
    'این کپی دیگر در سرور ایمیل نیست',
    'Bu kopya artık e-posta sunucusunda yok',
  ],
  'The mail server did not answer': ['سرور ایمیل پاسخ نداد', 'E-posta sunucusu yanıt vermedi'],
  'Copy original to server folder': ['کپی اصل پیام در پوشهٔ سرور', 'Sunucudaki bir klasöre kopyala'],
  'The exact message that was sent is kept there, also for other mail programs. It is not sent again.': [
    'همان پیامی که فرستاده شد آنجا می‌ماند، برای برنامه‌های دیگر ایمیل هم. دوباره فرستاده نمی‌شود.',
    'Gönderilen e-postanın aynısı orada saklanır ve diğer e-posta programlarında da görünür. Yeniden gönderilmez.',
  ],
  'Copied to {0}': ['در {0} کپی شد', '{0} klasörüne kopyalandı'],
  'Original action and review paths': ['کار اصلی و محل‌های کنونی', 'Neler oldu, şimdi nerede'],
  'Since then': ['از آن پس', 'O zamandan beri'],
  'and {0} more': ['و {0} مورد دیگر', 've {0} tane daha', 'mails'],
  'Not in this mailbox any more': ['دیگر در این صندوق نیست', 'Artık bu posta kutusunda değil', 'a mail'],
  'Qualify original outgoing locations after rename': [
    'بررسی کپی‌های اصلی پس از تغییر نام',
    'Klasör adı değişti, yerini kontrol et',
  ],
  'After the path review, check the exact original UID and bytes. No message is sent, moved or copied by this action.':
    [
      'شماره و محتوای دقیق هر کپی بررسی می‌شود. با این کار پیامی فرستاده، جابه‌جا یا کپی نمی‌شود.',
      'Kopyaların yeni klasörde olup olmadığına bakılır. Hiçbir şey gönderilmez, taşınmaz veya kopyalanmaz.',
    ],
  'Check translated original location': ['بررسی محل تازه', 'Yeni yerini kontrol et'],
})
