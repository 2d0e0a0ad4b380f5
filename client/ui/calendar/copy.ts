import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  '+{0} more': ['+{0} مورد دیگر', '+{0} tane daha'],
  'Show less': ['نمایش کمتر', 'Daha az göster'],
  'All day': ['تمام روز', 'Tüm gün'],
})
