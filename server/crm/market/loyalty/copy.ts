import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'There are only {0} points left.': ['تنها {0} امتیاز مانده است.', 'Yalnızca {0} puan kaldı.'],
  'This reward was settled already.': [
    'وضعیت این جایزه از پیش مشخص شده است.',
    'Bu ödül zaten verildi veya iptal edildi.',
  ],
  'Somebody else has referred this lead already.': [
    'این سرنخ را پیش‌تر کس دیگری معرفی کرده است.',
    'Bu adayı daha önce başkası önerdi.',
  ],
  'Nobody refers themselves.': ['کسی نمی‌تواند خودش را معرفی کند.', 'Kimse kendini öneremez.'],
  'There is no loyalty program at the moment.': ['اکنون برنامهٔ امتیازی نیست.', 'Şu anda bir sadakat programı yok.'],
})
