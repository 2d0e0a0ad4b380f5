import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This email is on its way already.': ['این ایمیل در راه است.', 'Bu e-posta zaten yolda.'],
  'An email was not sent': ['یک ایمیل فرستاده نشد', 'Bir e-posta gönderilmedi'],
  'An email waits, as its mail server refuses the password': [
    'یک ایمیل منتظر است، چون سرور ایمیل رمز عبور را نمی‌پذیرد',
    'Bir e-posta bekliyor, çünkü e-posta sunucusu şifreyi kabul etmiyor',
  ],
  'An email may not have been sent': ['شاید یک ایمیل فرستاده نشده باشد', 'Bir e-posta gönderilmemiş olabilir'],
  'An email did not reach all its recipients': [
    'یک ایمیل به همهٔ گیرندگانش نرسید',
    'Bir e-posta tüm alıcılarına ulaşmadı',
  ],
  'An email came back undelivered': [
    'یک ایمیل تحویل داده نشد و برگشت خورد',
    'Bir e-posta teslim edilemedi ve geri döndü',
  ],
  '{0} sends no more email': ['{0} دیگر ایمیلی نمی‌فرستد', '{0} artık e-posta göndermiyor'],
  'No subject': ['بدون موضوع', 'Konu yok'],
})
