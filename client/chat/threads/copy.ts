import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Thread: ['رشته گفتگو', 'Konu'],
  'Where replies open': ['محل باز شدن پاسخ‌ها', 'Yanıtların açıldığı yer'],
  'Side panel': ['پنل کناری', 'Yan panel'],
  'Pop-up': ['پنجره', 'Açılır pencere'],
  'Full screen': ['تمام‌صفحه', 'Tam ekran'],
})
