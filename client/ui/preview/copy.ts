import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Scroll to see the full preview.': [
    'برای دیدن کل پیش‌نمایش پیمایش کنید.',
    'Önizlemenin tamamını görmek için kaydırın.',
  ],
})
