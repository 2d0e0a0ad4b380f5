import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  '+{0} more': ['+{0} مورد دیگر', '+{0} tane daha'],
  'Chart data': ['داده‌های نمودار', 'Grafik verileri'],
  'Showing the first {0} results. The table below includes all results.': [
    'نمایش {0} مورد نخست. جدول زیر همه موارد را دارد.',
    'İlk {0} sonuç. Tam liste aşağıdaki tabloda.',
  ],
  Total: ['مجموع', 'Toplam'],
})
