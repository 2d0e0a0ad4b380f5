import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'This invitation was used or has ended. If you have joined with it, sign in.': [
    'این دعوت استفاده شده یا به پایان رسیده است. اگر با آن پیوسته‌اید، وارد شوید.',
    'Bu davet kullanılmış veya sona ermiş. Onunla katıldıysanız oturum açın.',
  ],
  'Account security': ['امنیت حساب', 'Hesap güvenliği'],
  'Change your password': ['رمز عبور خود را تغییر دهید', 'Şifrenizi değiştirin'],
  'For first login or after an admin reset, replace the temporary password with a new one.': [
    'برای ورود اول یا بعد از ریست رمز، باید رمز موقت را با یک رمز جدید عوض کنید.',
    'İlk girişte veya yönetici sıfırlamasından sonra geçici şifreyi yenisiyle değiştirin.',
  ],
  'Your workspace asks for a new password every so often. Please choose one to go on.': [
    'ورکاسپیس شما هر چند وقت یک‌بار رمز تازه می‌خواهد. برای ادامه یکی انتخاب کنید.',
    'Çalışma alanınız arada bir yeni bir şifre ister. Devam etmek için bir tane seçin.',
  ],
  'Current password': ['رمز عبور فعلی', 'Mevcut şifre'],
  'Current temporary password': ['رمز موقت فعلی', 'Mevcut geçici şifre'],
  'New password': ['رمز عبور تازه', 'Yeni şifre'],
  'Repeat new password': ['تکرار رمز عبور تازه', 'Yeni şifreyi tekrarlayın'],
  'Use at least {0} characters with uppercase, lowercase, a number, and a special character.': [
    'رمز جدید باید حداقل {0} کاراکتر و شامل حرف بزرگ، حرف کوچک، عدد و نشانه باشد.',
    'En az {0} karakter kullanın: büyük harf, küçük harf, bir rakam ve bir özel karakter.',
  ],
  'Save and continue': ['ذخیره و ورود', 'Kaydet ve devam et'],
  'Saving...': ['در حال ذخیره...', 'Kaydediliyor...'],
  'Sign out': ['خروج', 'Oturumu kapat'],
  Theme: ['پوسته', 'Tema'],
  Light: ['روشن', 'Açık'],
  Dark: ['تیره', 'Koyu'],
  Device: ['دستگاه', 'Cihaz'],
  'Your new password is saved.': ['رمز جدید شما ذخیره شد.', 'Yeni şifreniz kaydedildi.'],
  'Could not change password. Check the current one.': [
    'تغییر رمز انجام نشد. رمز فعلی را بررسی کنید.',
    'Şifre değiştirilemedi. Mevcut şifreyi kontrol edin.',
  ],
  'Could not change password. Check the temporary password.': [
    'تغییر رمز انجام نشد. رمز موقت را بررسی کنید.',
    'Şifre değiştirilemedi. Geçici şifreyi kontrol edin.',
  ],
})
