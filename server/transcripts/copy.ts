import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Somebody else writes this call down.': ['کس دیگری این تماس را می‌نویسد.', 'Bu aramayı başka biri yazıya döküyor.'],
})
