import { signOnReasons } from '#common/account/copy.ts'
import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  ...signOnReasons,
  'Your workspace wants you to sign in with your company’s sign-on.': [
    'ورکاسپیس شما می‌خواهد با ورود شرکت خود وارد شوید.',
    'Çalışma alanınız, şirketinizin oturum açma hizmetiyle girmenizi istiyor.',
  ],
  'Your new Ririda password': ['رمز عبور تازهٔ شما در ریریدا', 'Yeni Ririda şifreniz'],
  'Somebody, hopefully you, wants to set a new password for your account. The link works for an hour.': [
    'کسی، امیدواریم خود شما، می‌خواهد برای حساب شما رمز عبور تازه‌ای تعیین کند. این پیوند یک ساعت کار می‌کند.',
    'Birisi, umarız siz, hesabınız için yeni bir şifre belirlemek istiyor. Bağlantı bir saat geçerlidir.',
  ],
  'Set a new password': ['تعیین رمز عبور تازه', 'Yeni şifre belirleyin'],
  'The email address or the password is wrong.': ['ایمیل یا رمز عبور درست نیست.', 'E-posta adresi veya şifre yanlış.'],
  'The current password is wrong.': ['رمز عبور فعلی درست نیست.', 'Mevcut şifre yanlış.'],
  'The new password must differ from the current one.': [
    'رمز عبور تازه باید با رمز فعلی متفاوت باشد.',
    'Yeni şifre mevcut şifreden farklı olmalıdır.',
  ],
  'New accounts come by invitation here.': [
    'اینجا حساب تازه فقط با دعوت ساخته می‌شود.',
    'Burada yeni hesaplar yalnızca davetle açılır.',
  ],
  'Anybody may hold this link: set up an account by email first.': [
    'هر کسی می‌تواند این پیوند را داشته باشد: نخست با ایمیل حساب بسازید.',
    'Bu bağlantı herkeste olabilir: önce e-postayla bir hesap açın.',
  ],
  'Signing in does not lead there.': ['ورود به آنجا نمی‌رسد.', 'Oturum açma oraya götürmez.'],
  'Your company has no sign-on here. Please sign in with your password.': [
    'سازمان شما اینجا ورود سازمانی ندارد. لطفاً با رمز عبور وارد شوید.',
    'Şirketinizin burada kurumsal girişi yok. Lütfen şifrenizle oturum açın.',
  ],
  'Your company’s sign-on does not answer. Please try again later.': [
    'ورود سازمانی شما پاسخ نمی‌دهد. لطفاً بعداً دوباره تلاش کنید.',
    'Şirketinizin girişi yanıt vermiyor. Lütfen daha sonra tekrar deneyin.',
  ],
  'Your Ririda account': ['حساب ریریدای شما', 'Ririda hesabınız'],
  'Choose a password, and your account is ready. The link works for a day.': [
    'یک رمز عبور انتخاب کنید تا حساب شما آماده شود. این پیوند یک روز کار می‌کند.',
    'Bir şifre seçin, hesabınız hazır. Bağlantı bir gün geçerlidir.',
  ],
  'Set up your account': ['ساخت حساب', 'Hesabınızı oluşturun'],
  'Sign in': ['ورود', 'Oturum aç'],
  '{0} needs help with signing in': ['{0} برای ورود کمک می‌خواهد', '{0} oturum açmak için yardım istiyor'],
  '{0} wrote this where people sign in. Nobody has checked who it was.': [
    '{0} این را در صفحهٔ ورود نوشته است. کسی بررسی نکرده که نویسنده واقعاً کیست.',
    '{0} bunu oturum açma sayfasında yazdı. Yazanın kim olduğu doğrulanmadı.',
  ],
  'You have an account already: sign in with this address.': [
    'شما از قبل حساب دارید: با همین نشانی وارد شوید.',
    'Zaten bir hesabınız var: bu adresle oturum açın.',
  ],
  'Your Ririda verification code': ['کد تأیید ریریدای شما', 'Ririda doğrulama kodunuz'],
  'This code works once, within ten minutes.\n\nIf you did not ask for it, somebody else is using your account: set a new password.':
    [
      'این کد یک بار و تا ده دقیقه کار می‌کند.\n\nاگر شما آن را نخواسته‌اید، کس دیگری از حساب شما استفاده می‌کند: رمز عبور تازه‌ای تعیین کنید.',
      'Bu kod on dakika içinde bir kez kullanılabilir.\n\nBunu siz istemediyseniz hesabınızı başka biri kullanıyor: yeni bir şifre belirleyin.',
    ],
  'Tell this code to nobody.': ['این کد را به کسی نگویید.', 'Bu kodu kimseyle paylaşmayın.'],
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
  'Your Ririda account will be deleted': ['حساب ریریدای شما حذف می‌شود', 'Ririda hesabınız silinecek'],
  'Your account will be deleted on {0}. Until then you can keep it.\n\nIf it was not you who wanted this, keep it now, and set a new password.':
    [
      'حساب شما در {0} حذف می‌شود. تا آن زمان می‌توانید آن را نگه دارید.\n\nاگر خودتان این را نخواسته‌اید، همین حالا آن را نگه دارید و رمز عبور تازه‌ای تعیین کنید.',
      'Hesabınız {0} tarihinde silinecek. O zamana kadar vazgeçebilirsiniz.\n\nBunu siz istemediyseniz hemen vazgeçin ve yeni bir şifre belirleyin.',
    ],
  'Your Ririda account was not deleted': ['حساب ریریدای شما حذف نشد', 'Ririda hesabınız silinmedi'],
  'Others work in a workspace that only you own. Hand it over first, and then delete your account again.': [
    'دیگران در ورکاسپیسی کار می‌کنند که تنها مالک آن شمایید. نخست آن را واگذار کنید و سپس دوباره حساب خود را حذف کنید.',
    'Başkaları yalnızca sizin sahibi olduğunuz bir çalışma alanında çalışıyor. Önce onu devredin, sonra hesabınızı yeniden silin.',
  ],
  'Open account deletion': ['باز کردن حذف حساب', 'Hesap silmeyi aç'],
  'Type the address of your account to delete it.': [
    'برای حذف حساب، نشانی آن را بنویسید.',
    'Hesabınızı silmek için adresini yazın.',
  ],
  'Another account has this address.': ['حساب دیگری این نشانی را دارد.', 'Bu adres başka bir hesaba ait.'],
  'The address of your Ririda account has changed': [
    'نشانی حساب ریریدای شما تغییر کرد',
    'Ririda hesabınızın adresi değişti',
  ],
  'You now sign in as {0}.\n\nIf it was not you who changed this, tell an admin of your workspace at once.': [
    'از این پس با {0} وارد می‌شوید.\n\nاگر خودتان آن را تغییر نداده‌اید، فوراً به مدیر ورکاسپیس خود خبر دهید.',
    'Artık {0} ile oturum açıyorsunuz.\n\nBunu siz değiştirmediyseniz hemen çalışma alanınızın yöneticisine haber verin.',
  ],
  'Please wait a moment before you ask for another code.': [
    'پیش از درخواست کد دیگر، کمی صبر کنید.',
    'Yeni bir kod istemeden önce lütfen biraz bekleyin.',
  ],
  'The password is too weak.': ['رمز عبور خیلی ضعیف است.', 'Şifre çok zayıf.'],
})
