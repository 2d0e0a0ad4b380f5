import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'The e-mail address or the password is wrong.': ['ایمیل یا رمز عبور درست نیست.', 'E-posta adresi veya şifre yanlış.'],
  'The password is too weak.': ['رمز عبور خیلی ضعیف است.', 'Şifre çok zayıf.'],
})
