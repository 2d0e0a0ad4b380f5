import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Guidance needs a review': ['راهنما نیازمند بازبینی است', 'Rehberin incelenmesi gerekiyor'],
  'Until somebody reviews it, agents do not rely on it: {0}': [
    'تا زمانی که کسی آن را بازبینی نکند، کارشناسان به آن تکیه نمی‌کنند: {0}',
    'Biri inceleyene kadar temsilciler ona güvenmez: {0}',
  ],
  'A public article ends tomorrow': ['یک مقالهٔ عمومی فردا پایان می‌یابد', 'Herkese açık bir makale yarın sona eriyor'],
  'Publish it again if customers should go on reading it: {0}': [
    'اگر مشتریان باید همچنان آن را بخوانند، دوباره منتشرش کنید: {0}',
    'Müşteriler okumayı sürdürecekse yeniden yayımlayın: {0}',
  ],
  'This document is registered already. Review it in the list.': [
    'این سند پیش‌تر ثبت شده است. آن را در فهرست بازبینی کنید.',
    'Bu belge zaten kayıtlı. Listede inceleyin.',
  ],
  'The document has changed since you read it. Please read it again.': [
    'سند پس از خواندن شما تغییر کرده است. لطفاً دوباره آن را بخوانید.',
    'Belge siz okuduktan sonra değişti. Lütfen yeniden okuyun.',
  ],
  'This guidance has to be reviewed before anybody relies on it.': [
    'این راهنما باید پیش از استفاده بازبینی شود.',
    'Bu rehber, kullanılmadan önce incelenmeli.',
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
    'Bu rehber, bu talebin kuyruğu için değil.',
  ],
  'One of these queues is not in use any more.': [
    'یکی از این صف‌ها دیگر در حال استفاده نیست.',
    'Bu kuyruklardan biri artık kullanılmıyor.',
  ],
  'So many articles are published that no more fit. Revoke one first.': [
    'تعداد مقاله‌های منتشرشده به حد نهایی رسیده است. ابتدا انتشار یکی را لغو کنید.',
    'Yayımlanan makale sayısı sınıra ulaştı. Önce birinin yayınını geri alın.',
  ],
})
