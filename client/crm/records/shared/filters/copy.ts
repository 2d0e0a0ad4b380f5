import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Owner: ['مالک', 'Sorumlu', 'of a customer or record'],
  'Deal outcome': ['نتیجهٔ فرصت', 'Kazanıldı mı?'],
  'Archived configuration': ['دیگر استفاده نمی‌شود', 'Arşivlenmiş ayar'],
  'This week': ['این هفته', 'Bu hafta'],
  'This month': ['این ماه', 'Bu ay'],
  'Next month': ['ماه بعد', 'Sonraki ay'],
})
