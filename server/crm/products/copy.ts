import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'The product “{0}” has this code already.': ['محصول «{0}» همین کد را دارد.', '“{0}” ürünü bu kodu zaten kullanıyor.'],
})
