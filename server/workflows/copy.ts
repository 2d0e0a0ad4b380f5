import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'A tag with this name already exists.': ['برچسبی با این نام وجود دارد.', 'Bu adda bir etiket zaten var.'],
  'Somebody has changed these statuses in the meantime. Please look at them again.': [
    'در این فاصله کسی این وضعیت‌ها را تغییر داده است. لطفاً دوباره نگاه کنید.',
    'Bu arada biri bu durumları değiştirdi. Lütfen yeniden bakın.',
  ],
  'Tasks still use these statuses.': [
    'تسک‌ها هنوز از این وضعیت‌ها استفاده می‌کنند.',
    'Görevler hâlâ bu durumları kullanıyor.',
  ],
  'Tasks still use these priorities.': [
    'تسک‌ها هنوز از این اولویت‌ها استفاده می‌کنند.',
    'Görevler hâlâ bu öncelikleri kullanıyor.',
  ],
  'Two statuses have the same key.': ['دو وضعیت کلید یکسان دارند.', 'İki durumun anahtarı aynı.'],
  'This folder has no lists yet.': ['این پوشه هنوز لیستی ندارد.', 'Bu klasörde henüz liste yok.'],
  'This is another space.': ['این فضای دیگری است.', 'Bu başka bir alan.'],
  'This lies in another space.': ['این در فضای دیگری است.', 'Bu başka bir alanda.'],
})
