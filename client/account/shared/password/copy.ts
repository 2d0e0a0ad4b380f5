import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Show password': ['نمایش رمز عبور', 'Şifreyi göster'],
  'Hide password': ['پنهان کردن رمز عبور', 'Şifreyi gizle'],
  'Password strength': ['قدرت رمز عبور', 'Şifre gücü'],
  Weak: ['ضعیف', 'Zayıf'],
  Good: ['خوب', 'İyi'],
  Strong: ['قوی', 'Güçlü'],
  'At least {0} characters': ['حداقل {0} کاراکتر', 'En az {0} karakter'],
  'One lowercase letter': ['یک حرف کوچک انگلیسی', 'Bir küçük harf'],
  'One uppercase letter': ['یک حرف بزرگ انگلیسی', 'Bir büyük harf'],
  'One number': ['یک عدد', 'Bir rakam'],
  'One special character': ['یک نشانه ویژه', 'Bir özel karakter'],
  'Passwords match': ['رمزها یکسان هستند', 'Şifreler eşleşiyor'],
  'Passwords do not match': ['رمزها یکسان نیستند', 'Şifreler eşleşmiyor'],
  'Different from current password': ['با رمز فعلی متفاوت است', 'Mevcut şifreden farklı'],
  'Must differ from current password': ['باید با رمز فعلی متفاوت باشد', 'Mevcut şifreden farklı olmalıdır'],
})
