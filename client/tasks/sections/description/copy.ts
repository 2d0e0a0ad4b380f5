import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Add a description…': ['توضیحی بنویسید…', 'Açıklama ekleyin…'],
  'No description': ['بدون توضیحات', 'Açıklama yok'],
  'Draft with Orlek': ['نوشتن با اورلک', 'Orlek ile yaz'],
  'Edit description': ['ویرایش توضیحات', 'Açıklamayı düzenle'],
  'View source message': ['پیام اصلی', 'Kaynak mesajı görüntüle'],
  'View form response': ['پاسخ فرم', 'Form yanıtını görüntüle'],
  Formatting: ['قالب‌بندی', 'Biçimlendirme'],
  Bold: ['پررنگ', 'Kalın'],
  Italic: ['کج', 'İtalik'],
  Heading: ['عنوان', 'Başlık'],
  'Bulleted list': ['فهرست نقطه‌ای', 'Madde işaretli liste'],
  'Numbered list': ['فهرست شماره‌دار', 'Numaralı liste'],
})
