import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Lists: ['لیست‌ها', 'Listeler'],
  Private: ['خصوصی', 'Özel'],
  'There is no list yet.': ['هنوز لیستی نیست.', 'Henüz liste yok.'],
})
