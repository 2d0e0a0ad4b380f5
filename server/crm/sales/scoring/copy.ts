import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'What is archived or converted is not evaluated any more.': [
    'آنچه بایگانی یا تبدیل شده، دیگر ارزیابی نمی‌شود.',
    'Arşivdeki veya fırsata dönüşmüş adaylar puanlanmaz.',
  ],
  'This rule is not used any more. Choose another one.': [
    'این قاعده دیگر به کار نمی‌رود. یکی دیگر انتخاب کنید.',
    'Bu kural artık kullanılmıyor. Başka birini seçin.',
  ],
})
