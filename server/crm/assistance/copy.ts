import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Original sources changed. Review again.': [
    'در این میان چیزی تغییر کرده است. دوباره بررسی کنید.',
    'Bilgiler bu arada değişti. Yeniden bakın.',
  ],
})
