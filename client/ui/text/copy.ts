import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { textIn } = defineCopy({
  Language: ['زبان', 'Dil'],
  'Clipboard access is unavailable.': ['دسترسی به کلیپ‌بورد ممکن نیست.', 'Panoya erişilemiyor.'],
  'No text is available to copy.': ['متنی برای کپی کردن نیست.', 'Kopyalanacak metin yok.'],
})
