import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Choose original attachment': ['انتخاب پیوست اصلی', 'Ek seç'],
  'Attachment source': ['منبع پیوست', 'Nereden'],
  'Original email': ['ایمیل اصلی', 'E-posta'],
  'Task file': ['فایل تسک', 'Görev dosyası'],
  'Find source email': ['یافتن ایمیل', 'E-posta ara'],
  'Find task': ['یافتن تسک', 'Görev ara'],
  'No subject': ['بدون موضوع', 'Konu yok'],
  'Attach original file': ['پیوست کردن فایل اصلی', 'Ekle'],
  'Close attachment picker': ['بستن انتخاب پیوست', 'Kapat'],
  'No permitted files are available from this source.': [
    'فایلی که به آن دسترسی داشته باشید در این منبع نیست.',
    'Burada dosya yok.',
  ],
  'More sources': ['منابع بیشتر', 'Daha fazla'],
})
