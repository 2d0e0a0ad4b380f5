import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Language: ['زبان', 'Dil'],
  'Welcome back': ['خوش برگشتید', 'Tekrar hoş geldiniz'],
  'Sign in and carry on where you left off.': [
    'وارد شوید و از همان‌جا که ماندید ادامه دهید.',
    'Oturum açın ve kaldığınız yerden devam edin.',
  ],
  Email: ['ایمیل', 'E-posta'],
  Password: ['رمز عبور', 'Şifre'],
  'Sign in': ['ورود', 'Oturum aç'],
  'Signing in…': ['در حال ورود…', 'Oturum açılıyor…'],
  'Signing in has failed. Please try again.': [
    'ورود انجام نشد. لطفاً دوباره امتحان کنید.',
    'Oturum açılamadı. Lütfen tekrar deneyin.',
  ],
})
