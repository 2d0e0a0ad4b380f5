import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} is back in the workspace': ['{0} دوباره در ورکاسپیس است', '{0} yeniden çalışma alanında'],
  'They had been removed, and your company’s directory has switched them on again, with the role {0}. Remove them there too if they should not come back.':
    [
      'این فرد حذف شده بود و فهرست کارکنان شرکت شما او را دوباره با نقش {0} فعال کرده است. اگر نباید برگردد، او را از آنجا هم حذف کنید.',
      'Bu kişi çıkarılmıştı; şirketinizin dizini onu {0} rolüyle yeniden etkinleştirdi. Geri gelmemesi gerekiyorsa onu oradan da çıkarın.',
    ],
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
