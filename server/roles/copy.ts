import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'A role named “{0}” already exists.': ['نقشی با نام «{0}» از قبل وجود دارد.', '“{0}” adlı bir rol zaten var.'],
  'The roles that came with the workspace stay.': [
    'نقش‌هایی که همراه ورکاسپیس آمده‌اند می‌مانند.',
    'Çalışma alanıyla gelen roller silinemez.',
  ],
  'Choose another role for new members first.': [
    'نخست نقش دیگری برای اعضای جدید انتخاب کنید.',
    'Önce yeni üyeler için başka bir rol seçin.',
  ],
  'This role allows more than you may do yourself.': [
    'این نقش بیش از اجازه‌های خود شما اجازه می‌دهد.',
    'Bu rol, sizin yapabildiğinizden fazlasına izin veriyor.',
  ],
})
