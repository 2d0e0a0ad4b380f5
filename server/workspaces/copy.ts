import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Join {0} on Ririda': ['به {0} در ریریدا بپیوندید', "Ririda'da {0} alanına katılın"],
  '{0} has invited you to the workspace {1}.': [
    '{0} شما را به ورکاسپیس {1} دعوت کرده است.',
    '{0} sizi {1} çalışma alanına davet etti.',
  ],
  'Invitations by {0} have ended': ['دعوت‌های {0} پایان یافت', '{0} tarafından yapılan davetler sona erdi'],
  'Invite them again if they should still come: {0}': [
    'اگر هنوز باید بیایند، دوباره دعوتشان کنید: {0}',
    'Hâlâ gelmeleri gerekiyorsa yeniden davet edin: {0}',
  ],
  'Whoever still has a link of theirs needs a new one.': [
    'هر کس هنوز پیوندی از او دارد، به پیوند تازه‌ای نیاز دارد.',
    'Onun bağlantısını taşıyan herkesin yeni bir bağlantıya ihtiyacı var.',
  ],
  'API keys by {0} have ended': [
    'کلیدهای API ساختهٔ {0} پایان یافت',
    '{0} tarafından oluşturulan API anahtarları sona erdi',
  ],
  'Make new ones for what still needs them: {0}': [
    'برای آنچه هنوز به آن‌ها نیاز دارد، کلید تازه بسازید: {0}',
    'Hâlâ ihtiyaç duyanlar için yenilerini oluşturun: {0}',
  ],
  'Choose your password': ['رمز عبورتان را انتخاب کنید', 'Şifrenizi belirleyin'],
  'Accept the invitation': ['پذیرفتن دعوت', 'Daveti kabul et'],
  'You have made {0} workspaces, and one account can make no more. Please use one of these.': [
    'شما {0} ورکاسپیس ساخته‌اید و یک حساب نمی‌تواند بیش از این بسازد. لطفاً از یکی از همین‌ها استفاده کنید.',
    '{0} çalışma alanı oluşturdunuz; bir hesap daha fazlasını oluşturamaz. Lütfen bunlardan birini kullanın.',
  ],
  '{0} is already in this workspace.': ['{0} از قبل در این ورکاسپیس است.', '{0} zaten bu çalışma alanında.'],
  'This invitation is for {0}. Please sign in with that address.': [
    'این دعوت برای {0} است. لطفاً با همان نشانی وارد شوید.',
    'Bu davet {0} içindir. Lütfen o adresle oturum açın.',
  ],
  'This person may do more here than you.': [
    'این فرد در اینجا اجازهٔ کارهای بیشتری از شما دارد.',
    'Bu kişinin burada sizden daha fazla yetkisi var.',
  ],
  '{0} is not in this workspace.': ['{0} در این ورکاسپیس نیست.', '{0} bu çalışma alanında değil.'],
  'Please choose another name for this team.': [
    'لطفاً نام دیگری برای این تیم انتخاب کنید.',
    'Lütfen bu ekip için başka bir ad seçin.',
  ],
  'This team reaches more than you do: somebody else has to add you to it.': [
    'این تیم به جاهای بیشتری از شما دسترسی دارد: فرد دیگری باید شما را به آن اضافه کند.',
    'Bu ekip sizden fazlasına erişiyor: sizi başka biri eklemeli.',
  ],
  'This team came with a partner’s workspace, and changes there.': [
    'این تیم با ورکاسپیس یک همکار آمده است و همان‌جا تغییر می‌کند.',
    'Bu ekip bir iş ortağının çalışma alanından geldi ve orada değişir.',
  ],
  'The owner of the workspace stays.': ['مالک ورکاسپیس می‌ماند.', 'Çalışma alanının sahibi kalır.'],
  'Only an active member of the workspace can become its owner.': [
    'فقط عضو فعال ورکاسپیس می‌تواند مالک آن شود.',
    'Yalnızca çalışma alanının etkin bir üyesi sahibi olabilir.',
  ],
  'Newcomers cannot get this role.': ['تازه‌واردان نمی‌توانند این نقش را بگیرند.', 'Yeni gelenler bu rolü alamaz.'],
  'Set the password for new accounts of this workspace first.': [
    'نخست رمز عبور حساب‌های تازهٔ این ورکاسپیس را تعیین کنید.',
    'Önce bu çalışma alanının yeni hesapları için şifre belirleyin.',
  ],
  '{0} already has a Ririda account. Invite them instead.': [
    '{0} از قبل حساب ریریدا دارد. به‌جای آن دعوتش کنید.',
    '{0} zaten bir Ririda hesabına sahip. Bunun yerine davet edin.',
  ],
  'Only the person can change this password: the account is their own.': [
    'فقط خود فرد می‌تواند این رمز را تغییر دهد: حساب از آنِ خود اوست.',
    'Bu şifreyi yalnızca kişinin kendisi değiştirebilir: hesap ona ait.',
  ],
  '{0} has given you this workspace': ['{0} این ورکاسپیس را به شما سپرد', '{0} bu çalışma alanını size devretti'],
})
