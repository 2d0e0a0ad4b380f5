import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Some of these changes are published already.': [
    'برخی از این تغییرها پیش‌تر منتشر شده‌اند.',
    'Bu değişikliklerin bazıları zaten yayımlandı.',
  ],
  'What you have simulated has changed since. Look at the new simulation, and publish that.': [
    'از زمان آزمایش چیزی تغییر کرده است. دوباره آزمایش کنید و سپس منتشر کنید.',
    'Denediğiniz ayarlar bu arada değişti. Yeniden deneyin, sonra yayımlayın.',
  ],
})
