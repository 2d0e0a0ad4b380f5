import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'The next step waits until this email has left.': [
    'مرحلهٔ بعد تا فرستاده شدن این ایمیل صبر می‌کند.',
    'Sonraki adım bu e-posta gidene kadar bekler.',
  ],
  'A rule can not change the property “{0}” in this way. Choose another change for it.': [
    'با گردش کار نمی‌توان ویژگی «{0}» را این‌گونه تغییر داد. تغییر دیگری انتخاب کنید.',
    'Bir kural “{0}” alanını böyle değiştiremez. Başka bir değişiklik seçin.',
  ],
  'There is no record here on which this step could work.': [
    'پرونده‌ای نیست که این مرحله روی آن انجام شود.',
    'Bu adımın uygulanacağı bir kayıt yok.',
  ],
  'It waits until a field is filled in here: {0}': [
    'منتظر است تا این فیلد پر شود: {0}',
    'Bir alan doldurulana kadar bekliyor: {0}',
  ],
  'Whoever has begun it has left the workspace or the CRM, and it has ended here: {0}': [
    'کسی که آن را آغاز کرده بود دیگر اینجا نیست، و کار در این مرحله متوقف شد: {0}',
    'Başlatan kişi çalışma alanından veya CRM’den ayrıldığı için durdu: {0}',
  ],
})
