import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Original sources changed. Review again.': [
    'منبع‌های اصلی تغییر کرده‌اند. دوباره بازبینی کنید.',
    'Özgün kaynaklar değişti. Yeniden inceleyin.',
  ],
})
