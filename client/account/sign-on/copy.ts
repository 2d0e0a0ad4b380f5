import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  or: ['یا', 'ya da'],
  'Company sign-on': ['ورود سازمانی', 'Kurumsal giriş'],
  'Company sign-on has failed. Please try again.': [
    'ورود سازمانی انجام نشد. لطفاً دوباره تلاش کنید.',
    'Kurumsal giriş başarısız oldu. Lütfen tekrar deneyin.',
  ],
  'Invalid sign-in return.': ['بازگشت از ورود معتبر نیست.', 'Oturum açılamadı.'],
  'Sign-in did not return a valid session.': [
    'ورود نشست معتبری بازنگرداند.',
    'Oturum açılamadı. Lütfen tekrar deneyin.',
  ],
})
