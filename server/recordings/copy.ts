import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'This recording was closed before all of it had arrived. Save a copy.': [
    'این ضبط پیش از رسیدن همهٔ آن بسته شد. یک نسخه از آن را ذخیره کنید.',
    'Bu kayıt, tamamı ulaşmadan kapatıldı. Bir kopyasını kaydedin.',
  ],
  'This call is recorded already.': ['این تماس پیش از این در حال ضبط است.', 'Bu arama zaten kaydediliyor.'],
})
