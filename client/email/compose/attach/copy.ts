import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Choose original attachment': ['انتخاب پیوست اصلی', 'Özgün eki seç'],
  'Attachment source': ['منبع پیوست', 'Ekin kaynağı'],
  'Original email': ['ایمیل اصلی', 'Özgün e-posta'],
  'Task file': ['فایل تسک', 'Görev dosyası'],
  'Find source email': ['یافتن ایمیل', 'Kaynak e-postayı bul'],
  'Find task': ['یافتن تسک', 'Görev bul'],
  'No subject': ['بدون موضوع', 'Konu yok'],
  'Attach original file': ['پیوست کردن فایل اصلی', 'Özgün dosyayı ekle'],
  'Close attachment picker': ['بستن انتخاب پیوست', 'Ek seçiciyi kapat'],
  'No permitted files are available from this source.': [
    'فایلی که به آن دسترسی داشته باشید در این منبع نیست.',
    'Bu kaynakta erişebileceğiniz dosya yok.',
  ],
  'More sources': ['منابع بیشتر', 'Daha fazla kaynak'],
})
