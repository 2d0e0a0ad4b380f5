import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Some of these changes are published already.': [
    'برخی از این تغییرها پیش‌تر منتشر شده‌اند.',
    'Bu değişikliklerin bazıları zaten yayımlandı.',
  ],
  'What you have simulated has changed since. Look at the new simulation, and publish that.': [
    'آنچه شبیه‌سازی کرده‌اید از آن زمان تغییر کرده است. شبیه‌سازی تازه را ببینید و آن را منتشر کنید.',
    'Simüle ettiğiniz şey bu arada değişti. Yeni simülasyona bakıp onu yayımlayın.',
  ],
})
