import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'A file can have up to {0} MB.': ['هر پرونده می‌تواند تا {0} مگابایت باشد.', 'Bir dosya en çok {0} MB olabilir.'],
  'The server has no room left. Please tell whoever runs it.': [
    'سرور دیگر جایی ندارد. لطفاً به مدیر سرور بگویید.',
    'Sunucuda yer kalmadı. Lütfen sunucuyu yönetene bildirin.',
  ],
  'These are too many large files for one day. Please go on tomorrow.': [
    'این‌ها برای یک روز پرونده‌های بزرگ بسیاری است. لطفاً فردا ادامه دهید.',
    'Bunlar bir gün için çok fazla büyük dosya. Lütfen yarın devam edin.',
  ],
  'This file can not be downloaded.': ['این فایل را نمی‌توان دانلود کرد.', 'Bu dosya indirilemez.'],
  'The file has not arrived whole.': ['پرونده به‌طور کامل نرسید.', 'Dosyanın tamamı ulaşmadı.'],
  'This picture cannot be read.': ['این تصویر خوانده نمی‌شود.', 'Bu resim okunamıyor.'],
  'This file cannot be read.': ['این پرونده خوانده نمی‌شود.', 'Bu dosya okunamıyor.'],
  'This is not a picture.': ['این پرونده تصویر نیست.', 'Bu bir resim değil.'],
})
