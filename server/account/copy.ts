import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Your new Ririda password': ['رمز عبور تازهٔ شما در ریریدا', 'Yeni Ririda şifreniz'],
  'Somebody, hopefully you, wants to set a new password for your account. The link works for an hour.': [
    'کسی، امیدواریم خود شما، می‌خواهد برای حساب شما رمز عبور تازه‌ای تعیین کند. این پیوند یک ساعت کار می‌کند.',
    'Birisi, umarız siz, hesabınız için yeni bir şifre belirlemek istiyor. Bağlantı bir saat geçerlidir.',
  ],
  'Set a new password': ['تعیین رمز عبور تازه', 'Yeni şifre belirle'],
  'The e-mail address or the password is wrong.': ['ایمیل یا رمز عبور درست نیست.', 'E-posta adresi veya şifre yanlış.'],
  'The password is too weak.': ['رمز عبور خیلی ضعیف است.', 'Şifre çok zayıf.'],
})
