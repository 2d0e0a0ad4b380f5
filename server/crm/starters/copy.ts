import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Something has changed since the preview. Look at it again.': [
    'از زمان پیش‌نمایش چیزی تغییر کرده است. دوباره نگاه کنید.',
    'Önizlemeden beri bir şey değişti. Yeniden bakın.',
  ],
  'The property “{0}” has the same code, and holds something else.': [
    'ویژگی «{0}» همین کد را دارد و چیز دیگری نگه می‌دارد.',
    '“{0}” özelliğinin kodu aynı, ama başka bir şey tutuyor.',
  ],
  'There is no space yet in which the form could lie. Make one first.': [
    'هنوز فضایی برای این فرم نیست. ابتدا یکی بسازید.',
    'Formun duracağı bir alan henüz yok. Önce bir tane oluşturun.',
  ],
})
