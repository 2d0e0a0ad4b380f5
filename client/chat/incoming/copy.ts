import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Share to Ririda': ['هم‌رسانی در ریریدا', 'Ririda’da paylaş'],
  'What you shared did not arrive': ['آنچه هم‌رسانی کردید نرسید', 'Paylaştığınız şey ulaşmadı'],
  'Up to 10 files fit, of 250 MB each and 500 MB together.': [
    'حداکثر ۱۰ فایل جا می‌شود، هر کدام تا ۲۵۰ مگابایت و روی هم تا ۵۰۰ مگابایت.',
    'En fazla 10 dosya sığar; her biri 250 MB, toplamı 500 MB olabilir.',
  ],
  'The device could not keep it. Please share it again.': [
    'دستگاه نتوانست آن را نگه دارد. لطفاً دوباره هم‌رسانی کنید.',
    'Cihaz saklayamadı. Lütfen yeniden paylaşın.',
  ],
  'Shared file is incomplete': ['فایل هم‌رسانی‌شده کامل نیست', 'Paylaşılan dosya eksik'],
  'Share request timed out': ['مهلت درخواست هم‌رسانی تمام شد', 'Paylaşım isteği zaman aşımına uğradı'],
})
