import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'The last day comes before the first one.': ['روز آخر پیش از روز اول است.', 'Son gün ilk günden önce.'],
  'This target counts invoices of an accounting system that you may not read.': [
    'این هدف فاکتورهای یک نرم‌افزار حسابداری را می‌شمارد که اجازهٔ دیدنشان را ندارید.',
    'Bu hedef, göremediğiniz bir muhasebenin faturalarını sayıyor.',
  ],
  'Nobody knows yet how deals will stand on that day.': [
    'هنوز کسی نمی‌داند فرصت‌ها در آن روز چه وضعی خواهند داشت.',
    'Gelecekteki bir günün durumu kaydedilemez.',
  ],
  'This territory is not there any more.': ['این منطقه دیگر وجود ندارد.', 'Bu bölge artık yok.'],
  'Only an open deal has a forecast category.': [
    'فقط فرصت باز دستهٔ پیش‌بینی دارد.',
    'Bu yalnızca açık fırsatlarda seçilebilir.',
  ],
  'The target has changed since. Look at it again, and capture another snapshot.': [
    'هدف از آن زمان تغییر کرده است. دوباره ببینید و وضع امروز را از نو ثبت کنید.',
    'Hedef bu arada değişti. Yeniden bakın ve bugünkü durumu yeniden kaydedin.',
  ],
  'This snapshot was not captured for this target.': [
    'این وضعیت برای هدف دیگری ثبت شده است.',
    'Kaydedilen durum başka bir hedef için.',
  ],
  'Somebody else has changed the manager estimate in the meantime.': [
    'در این میان کس دیگری برآورد مدیر را تغییر داده است.',
    'Yöneticinin tahminini bu arada başka biri değiştirdi.',
  ],
})
