import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'There is no clip in this folder.': ['در این پوشه کلیپی نیست.', 'Bu klasörde klip yok.'],
  'At most {0} clips can be shared at once.': [
    'حداکثر {0} کلیپ را می‌توان یک‌جا به اشتراک گذاشت.',
    'Bir seferde en çok {0} klip paylaşılabilir.',
  ],
  'The film is still on its way.': ['فیلم هنوز در راه است.', 'Film hâlâ yolda.'],
  'The clip is written down': ['کلیپ نوشته شد', 'Klip yazıya döküldü'],
  'The clip could not be written down': ['کلیپ را نشد نوشت', 'Klip yazıya dökülemedi'],
  'This clip has no transcript yet.': ['این کلیپ هنوز رونوشت ندارد.', 'Bu klibin henüz transkripti yok.'],
  'Somebody else has changed the transcript. Copy what you have written, and look at theirs.': [
    'کس دیگری رونوشت را تغییر داده است. نوشتهٔ خود را کپی کنید و نوشتهٔ او را ببینید.',
    'Transkripti başka biri değiştirdi. Yazdıklarınızı kopyalayın ve onunkine bakın.',
  ],
})
