import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Base unit: {0}': ['واحد پایه: {0}', 'Temel birim: {0}'],
  'Whole quantities only': ['فقط مقدارهای کامل', 'Yalnızca tam miktarlar'],
  'Up to {0} quantity decimal places': ['مقدار تا {0} رقم اعشار', 'Miktarda en fazla {0} ondalık basamak'],
  'Add product': ['افزودن محصول', 'Ürün ekle'],
  'Search products': ['جستجوی محصولات', 'Ürün ara'],
  'No product fits.': ['محصولی پیدا نشد.', 'Uyan ürün yok.'],
})
