import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Nothing is left to pay of this invoice.': [
    'از این فاکتور چیزی برای پرداخت نمانده است.',
    'Bu faturada ödenecek bir şey kalmadı.',
  ],
  'The balance of this invoice has changed in the meantime. Please look at it again.': [
    'ماندهٔ این فاکتور در این میان تغییر کرده است. لطفاً دوباره نگاه کنید.',
    'Bu faturanın kalanı bu arada değişti. Lütfen yeniden bakın.',
  ],
  'What this rule comes to has changed in the meantime. Please review it again.': [
    'نتیجهٔ محاسبه در این میان تغییر کرده است. لطفاً دوباره ببینید.',
    'Prim hesabı bu arada değişti. Lütfen yeniden bakın.',
  ],
})
