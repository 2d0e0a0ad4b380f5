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
  'Join your team': ['به تیم خود بپیوندید', 'Ekibinize katılın'],
  'Choose a password, or enter yours if you have an account here.': [
    'رمز عبوری انتخاب کنید، یا اگر اینجا حساب دارید رمز خود را وارد کنید.',
    'Bir şifre seçin; burada hesabınız varsa kendi şifrenizi girin.',
  ],
  'At least 8 characters: small and capital letters, a number and a special character.': [
    'دست‌کم ۸ نویسه: حرف کوچک و بزرگ لاتین، یک رقم و یک نویسهٔ ویژه.',
    'En az 8 karakter: küçük ve büyük harf, bir rakam ve bir özel karakter.',
  ],
  Join: ['پیوستن', 'Katıl'],
  'Signing in has failed. Please try again.': [
    'ورود انجام نشد. لطفاً دوباره امتحان کنید.',
    'Oturum açılamadı. Lütfen tekrar deneyin.',
  ],
})
