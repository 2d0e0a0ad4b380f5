import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Guidance needs a review': ['راهنمایی باید بررسی شود', 'Bir destek bilgisi kontrol edilmeli'],
  'Agents cannot use it until somebody has checked it: {0}': [
    'تا کسی آن را بررسی نکند، کارشناسان به آن تکیه نمی‌کنند: {0}',
    'Kontrol edilene kadar temsilciler bunu kullanamaz: {0}',
  ],
  'A public article ends tomorrow': [
    'مهلت انتشار مقاله‌ای فردا تمام می‌شود',
    'Herkese açık bir makalenin süresi yarın doluyor',
  ],
  'A public article ends soon': [
    'مهلت انتشار مقاله‌ای به‌زودی تمام می‌شود',
    'Herkese açık bir makalenin süresi yakında doluyor',
  ],
  'A public article has ended': ['مهلت انتشار مقاله‌ای تمام شده است', 'Herkese açık bir makalenin süresi doldu'],
  'Publish it again if customers should go on reading it: {0}': [
    'اگر مشتریان باید همچنان آن را بخوانند، دوباره منتشرش کنید: {0}',
    'Müşteriler okumaya devam etsin istiyorsanız yeniden yayımlayın: {0}',
  ],
  'Customers read a document that is private now': [
    'مشتریان سندی را می‌خوانند که اکنون خصوصی است',
    'Müşteriler artık gizli olan bir belgeyi okuyor',
  ],
  'Revoke “{0}” if they should not go on reading it.': [
    'اگر نباید همچنان آن را بخوانند، انتشار «{0}» را لغو کنید.',
    'Okumaya devam etmemeleri gerekiyorsa “{0}” makalesini yayından kaldırın.',
  ],
  'This document was added already. You find it in the list.': [
    'این سند پیش‌تر اضافه شده است. آن را در فهرست بررسی کنید.',
    'Bu belge zaten eklenmiş. Listede bulabilirsiniz.',
  ],
  'The document has changed since you read it. Please read it again.': [
    'سند پس از خواندن شما تغییر کرده است. لطفاً دوباره آن را بخوانید.',
    'Belge bu arada değişti. Lütfen yeniden okuyun.',
  ],
  'Somebody has to check this guidance before it is used.': [
    'این راهنما را پیش از استفاده باید بررسی کرد.',
    'Bu bilgi, kullanılmadan önce kontrol edilmeli.',
  ],
  'This document is too long to be published. Divide it into several.': [
    'این سند برای انتشار بیش از حد بلند است. آن را به چند سند تقسیم کنید.',
    'Bu belge yayımlanamayacak kadar uzun. Birkaç belgeye bölün.',
  ],
  'This document has no text that could be published.': [
    'این سند متنی برای انتشار ندارد.',
    'Bu belgede yayımlanabilecek metin yok.',
  ],
  'This guidance is not for the queue of this ticket.': [
    'این راهنما برای صف این درخواست نیست.',
    'Bu bilgi, bu talebin kuyruğu için değil.',
  ],
  'One of these queues is not in use any more.': [
    'یکی از این صف‌ها دیگر در حال استفاده نیست.',
    'Bu kuyruklardan biri artık kullanılmıyor.',
  ],
  'Too many articles are published. Revoke one first.': [
    'بیش از این مقاله‌ای منتشر نمی‌شود. ابتدا انتشار یکی را لغو کنید.',
    'Çok fazla makale yayımlandı. Önce birini yayından kaldırın.',
  ],
})
