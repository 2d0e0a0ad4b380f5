import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Original copies': ['نسخه‌های فرستاده‌شده', 'Gönderilenlerin kopyaları', 'of sent emails'],
  'Original outgoing copies in this folder': [
    'ایمیل‌های فرستاده‌شده در این پوشه',
    'Bu klasördeki gönderilmiş e-postalar',
  ],
  'These exact observed outgoing locations retain the original outgoing message and its current access. No incoming message is created.':
    ['این‌ها نسخهٔ ایمیل‌هایی‌اند که از اینجا فرستاده‌اید.', 'Bunlar, gönderdiğiniz e-postaların sunucudaki kopyalarıdır.'],
  'More original copies': ['موارد بیشتر', 'Daha fazla'],
  'Original bytes observed': ['در سرور هست', 'Kopya orada'],
  'Copy acknowledged; current presence unobserved': ['در سرور ذخیره شد', 'Kopyalandı, hâlâ orada mı bilinmiyor'],
  'Original copy from an earlier connection; current location unqualified': [
    'از اتصال پیشین؛ هنوز بررسی نشده است',
    'Eski bir bağlantıdan kalma kopya, şimdi nerede olduğu bilinmiyor',
  ],
  'Read original outgoing message': ['خواندن ایمیل', 'E-postayı oku'],
  'Manage original server location': ['تغییر در سرور', 'Sunucudaki yerini değiştir'],
  'Original outgoing server action': ['تغییر در سرور', 'Gönderilmiş e-postayı taşı veya işaretle'],
  'One action on this exact original server location. The email will not be sent again.': [
    'فقط همین نسخه در سرور تغییر می‌کند. ایمیل دوباره فرستاده نمی‌شود.',
    'Yalnızca bu kopya değişir. E-posta yeniden gönderilmez.',
  ],
  'Check original server state': ['بررسی وضعیت در سرور', 'Sunucudaki durumuna bak'],
  'Original server action': ['کار', 'Ne yapılsın'],
  'Exact observed destination': ['پوشه', 'Klasör'],
  'Choose observed server folder': ['انتخاب پوشه', 'Klasör seçin'],
  'Confirm one original action': ['انجام شود', 'Uygula'],
  'Mark read': ['علامت‌گذاری به‌عنوان خوانده‌شده', 'Okundu olarak işaretle'],
  'Mark unread': ['علامت‌گذاری به‌عنوان خوانده‌نشده', 'Okunmadı olarak işaretle'],
  Read: ['خوانده‌شده', 'Okundu'],
  Unread: ['خوانده‌نشده', 'Okunmamış'],
  'Read state unobserved': ['معلوم نیست خوانده شده باشد', 'Okunup okunmadığı bilinmiyor'],
  'This copy is not on the mail server any more': [
    'این کپی دیگر در سرور ایمیل نیست',
    'Bu kopya artık e-posta sunucusunda yok',
  ],
  'The mail server did not answer': ['سرور ایمیل پاسخ نداد', 'E-posta sunucusu yanıt vermedi'],
  'Copy original to server folder': ['کپی در پوشهٔ سرور', 'Sunucudaki bir klasöre kopyala'],
  'The exact message that was sent is kept there, also for other mail programs. It is not sent again.': [
    'همان پیامی که فرستاده شد آنجا می‌ماند، برای برنامه‌های دیگر ایمیل هم. دوباره فرستاده نمی‌شود.',
    'Gönderilen e-postanın aynısı orada saklanır ve diğer e-posta programlarında da görünür. Yeniden gönderilmez.',
  ],
  'Copied to {0}': ['در {0} کپی شد', '{0} klasörüne kopyalandı'],
  'Original action and review paths': ['این کار و پوشه‌ها', 'Neler oldu, şimdi nerede'],
  'Since then': ['از آن پس', 'O zamandan beri'],
  'and {0} more': ['و {0} مورد دیگر', 've {0} tane daha', 'mails'],
  'Not in this mailbox any more': ['دیگر در این صندوق نیست', 'Artık bu posta kutusunda değil', 'a mail'],
  'Qualify original outgoing locations after rename': [
    'بررسی پس از تغییر نام پوشه',
    'Klasör adı değişti, yerini kontrol et',
  ],
  'After the path review, check the exact original UID and bytes. No message is sent, moved or copied by this action.':
    [
      'ایمیل‌ها در پوشهٔ تازه بررسی می‌شوند. چیزی فرستاده، جابه‌جا یا کپی نمی‌شود.',
      'Kopyaların yeni klasörde olup olmadığına bakılır. Hiçbir şey gönderilmez, taşınmaz veya kopyalanmaz.',
    ],
  'Check translated original location': ['بررسی', 'Yeni yerini kontrol et'],
})
