import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Something has changed since this was evaluated. Evaluate it again.': [
    'از زمان این ارزیابی چیزی تغییر کرده است. دوباره ارزیابی کنید.',
    'Bu arada bir şey değişti. Yeniden bakın.',
  ],
})
