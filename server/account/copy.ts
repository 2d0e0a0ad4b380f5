import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Your new Ririda password': ['رمز عبور تازهٔ شما در ریریدا', 'Yeni Ririda şifreniz'],
  'Somebody, hopefully you, wants to set a new password for your account. The link works for an hour.': [
    'کسی، امیدواریم خود شما، می‌خواهد برای حساب شما رمز عبور تازه‌ای تعیین کند. این پیوند یک ساعت کار می‌کند.',
    'Birisi, umarız siz, hesabınız için yeni bir şifre belirlemek istiyor. Bağlantı bir saat geçerlidir.',
  ],
  'Set a new password': ['تعیین رمز عبور تازه', 'Yeni şifre belirle'],
  'The e-mail address or the password is wrong.': ['ایمیل یا رمز عبور درست نیست.', 'E-posta adresi veya şifre yanlış.'],
  'Your Ririda verification code': ['کد تأیید ریریدای شما', 'Ririda doğrulama kodunuz'],
  'Your code is {0}. It works once, within ten minutes.\n\nIf you did not ask for it, somebody else is using your account: set a new password.':
    [
      'کد شما {0} است. یک بار و تا ده دقیقه کار می‌کند.\n\nاگر شما آن را نخواسته‌اید، کس دیگری از حساب شما استفاده می‌کند: رمز عبور تازه‌ای تعیین کنید.',
      'Kodunuz {0}. On dakika içinde bir kez kullanılabilir.\n\nBunu siz istemediyseniz hesabınızı başka biri kullanıyor: yeni bir şifre belirleyin.',
    ],
  '{0} is your Ririda code. Tell it to nobody.': [
    '{0} کد ریریدای شماست. آن را به کسی نگویید.',
    'Ririda kodunuz: {0}. Kimseyle paylaşmayın.',
  ],
  'No code can be sent there.': ['نمی‌توان کدی به آنجا فرستاد.', 'Oraya kod gönderilemiyor.'],
  'Verification code is invalid or expired': [
    'کد تأیید اشتباه است یا منقضی شده است.',
    'Doğrulama kodu hatalı veya süresi dolmuş.',
  ],
  'Verify a code again before changing security settings': [
    'پیش از تغییر تنظیمات امنیتی، یک کد تازه تأیید کنید.',
    'Güvenlik ayarlarını değiştirmeden önce yeni bir kod doğrulayın.',
  ],
  'Enter your current password': ['رمز عبور فعلی را وارد کنید.', 'Mevcut şifrenizi girin.'],
  'The current password is wrong.': ['رمز عبور فعلی درست نیست.', 'Mevcut şifre yanlış.'],
  'Another account has this address.': ['حساب دیگری این نشانی را دارد.', 'Bu adres başka bir hesaba ait.'],
  'The address of your Ririda account has changed': [
    'نشانی حساب ریریدای شما تغییر کرد',
    'Ririda hesabınızın adresi değişti',
  ],
  'You now sign in as {0}.\n\nIf it was not you who changed this, tell the administrator of your workspace at once.': [
    'از این پس با {0} وارد می‌شوید.\n\nاگر خودتان آن را تغییر نداده‌اید، فوراً به مدیر ورکاسپیس خود خبر دهید.',
    'Artık {0} ile oturum açıyorsunuz.\n\nBunu siz değiştirmediyseniz hemen çalışma alanınızın yöneticisine haber verin.',
  ],
  'Please wait a moment before you ask for another code.': [
    'پیش از درخواست کد دیگر، کمی صبر کنید.',
    'Yeni bir kod istemeden önce lütfen biraz bekleyin.',
  ],
  'The password is too weak.': ['رمز عبور خیلی ضعیف است.', 'Şifre çok zayıf.'],
})
