import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Deal outcome': ['نتیجهٔ فرصت', 'Fırsat sonucu'],
  'Archived configuration': ['پیکربندی بایگانی‌شده', 'Arşivlenmiş yapılandırma'],
  'This week': ['این هفته', 'Bu hafta'],
  'This month': ['این ماه', 'Bu ay'],
  'Next month': ['ماه بعد', 'Sonraki ay'],
})
