import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'A rule can not change the property “{0}” in this way. Choose another change for it.': [
    'قانون نمی‌تواند ویژگی «{0}» را این‌گونه تغییر دهد. تغییر دیگری برای آن انتخاب کنید.',
    'Bir kural “{0}” özelliğini bu şekilde değiştiremez. Onun için başka bir değişiklik seçin.',
  ],
  'There is no record here on which this step could work.': [
    'اینجا پرونده‌ای نیست که این مرحله روی آن کار کند.',
    'Burada bu adımın işleyebileceği bir kayıt yok.',
  ],
  'It waits until a field is filled in here: {0}': [
    'منتظر است تا فیلدی اینجا پر شود: {0}',
    'Burada bir alan doldurulana kadar bekliyor: {0}',
  ],
  'Whoever has begun it has left the workspace or the CRM, and it has ended here: {0}': [
    'کسی که آن را آغاز کرده بود ورکاسپیس یا مدیریت مشتریان را ترک کرده و اینجا پایان یافته است: {0}',
    'Bunu başlatan kişi çalışma alanından veya CRM’den ayrıldı ve burada sona erdi: {0}',
  ],
})
