import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'This file could act on the device of whoever opens it, so it stays in the mail.': [
    'این فایل می‌تواند در دستگاه کسی که بازش کند کاری انجام دهد، پس در ایمیل می‌ماند.',
    'Bu dosya, açanın cihazında işlem yapabilir; bu yüzden e-postada kalıyor.',
  ],
  'The original of this mail was not received.': ['اصل این ایمیل دریافت نشده است.', 'Bu e-postanın tamamı alınmamış.'],
  'This image is not there any more, or cannot be shown.': [
    'این تصویر دیگر وجود ندارد یا نمی‌توان آن را نشان داد.',
    'Bu görsel artık yok ya da gösterilemiyor.',
  ],
})
