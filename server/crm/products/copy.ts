import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'The product “{0}” has this code already.': ['محصول «{0}» همین کد را دارد.', '“{0}” ürünü bu kodu zaten kullanıyor.'],
  'Two units of a product can not both be called “{0}”.': [
    'دو واحد یک محصول نمی‌توانند هر دو «{0}» نام داشته باشند.',
    'Bir ürünün iki birimine de “{0}” denemez.',
  ],
})
