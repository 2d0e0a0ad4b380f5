import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Base unit: {0}': ['واحد اصلی: {0}', 'Birim: {0}'],
  'Whole quantities only': ['بدون اعشار', 'Yalnızca tam sayı'],
  'Up to {0} quantity decimal places': ['تعداد تا {0} رقم اعشار', 'Miktarda virgülden sonra en fazla {0} basamak'],
  'Add product': ['افزودن محصول', 'Ürün ekle'],
  'Search products': ['جستجوی محصولات', 'Ürün ara'],
  'No product fits.': ['محصولی پیدا نشد.', 'Uyan ürün yok.'],
})
