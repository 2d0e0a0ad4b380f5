import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'This call is recorded already.': ['این تماس پیش از این در حال ضبط است.', 'Bu arama zaten kaydediliyor.'],
})
