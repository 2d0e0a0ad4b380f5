import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'The last day comes before the first one.': ['روز آخر پیش از روز اول است.', 'Son gün ilk günden önce.'],
  'This target counts invoices of an accounting system that you may not read.': [
    'این هدف فاکتورهای یک نرم‌افزار حسابداری را می‌شمارد که اجازهٔ دیدنشان را ندارید.',
    'Bu hedef, okuyamayacağınız bir muhasebe sisteminin faturalarını sayar.',
  ],
  'Nobody knows yet how deals will stand on that day.': [
    'هنوز کسی نمی‌داند فرصت‌ها در آن روز چه وضعی خواهند داشت.',
    'Fırsatların o gün ne durumda olacağını henüz kimse bilmiyor.',
  ],
  'This territory is not there any more.': ['این قلمرو دیگر وجود ندارد.', 'Bu bölge artık yok.'],
  'Only an open deal has a forecast category.': [
    'فقط فرصت باز دستهٔ پیش‌بینی دارد.',
    'Yalnızca açık bir fırsatın tahmin kategorisi olur.',
  ],
  'The target has changed since. Look at it again, and capture another snapshot.': [
    'هدف از آن زمان تغییر کرده است. دوباره نگاهش کنید و تصویر تازه‌ای ثبت کنید.',
    'Hedef o zamandan beri değişti. Yeniden bakın ve yeni bir anlık görüntü alın.',
  ],
  'This snapshot was not captured for this target.': [
    'این تصویر برای این هدف ثبت نشده است.',
    'Bu anlık görüntü bu hedef için alınmadı.',
  ],
  'Somebody else has changed the manager estimate in the meantime.': [
    'در این میان کس دیگری برآورد مدیر را تغییر داده است.',
    'Bu arada başka biri yönetici tahminini değiştirdi.',
  ],
})
