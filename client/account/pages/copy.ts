/** What the English texts of these pages say in Persian. */
export const persian = {
  Language: 'زبان',
  'Welcome back': 'خوش برگشتید',
  'Sign in and carry on where you left off.': 'وارد شوید و از همان‌جا که ماندید ادامه دهید.',
  Email: 'ایمیل',
  Password: 'رمز عبور',
  'Sign in': 'ورود',
  'Signing in…': 'در حال ورود…',
  'The e-mail address or the password is wrong.': 'ایمیل یا رمز عبور درست نیست.',
  'There were too many attempts. Please try again in 15 minutes.':
    'تلاش‌ها بیش از اندازه بود. لطفاً ۱۵ دقیقهٔ دیگر دوباره امتحان کنید.',
  'The server cannot be reached. Check your connection and try again.':
    'سرور در دسترس نیست. اتصال خود را بررسی کنید و دوباره امتحان کنید.',
  'Signing in has failed. Please try again.': 'ورود انجام نشد. لطفاً دوباره امتحان کنید.',
}
