import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  Transcript: ['رونوشت', 'Transkript', 'of a call'],
  'The recording is written down': ['ضبط به نوشته درآمد', 'Kayıt yazıya döküldü'],
  'The recording could not be written down': ['ضبط به نوشته درنیامد', 'Kayıt yazıya dökülemedi'],
  'The recording is not there yet.': ['ضبط هنوز آماده نیست.', 'Kayıt henüz hazır değil.'],
  'Somebody else writes this call down.': ['کس دیگری این تماس را می‌نویسد.', 'Bu aramayı başka biri yazıya döküyor.'],
})
