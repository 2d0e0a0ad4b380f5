import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  // Keys
  'You have a vault already. Open it with its master password.': [
    'شما از پیش گاوصندوق دارید. آن را با رمز اصلی‌اش باز کنید.',
    'Zaten bir kasanız var. Onu ana şifresiyle açın.',
  ],
  'Set up your vault first.': ['ابتدا گاوصندوق خود را راه‌اندازی کنید.', 'Önce kasanızı kurun.'],
  'This person has no vault yet.': ['این شخص هنوز گاوصندوق ندارد.', 'Bu kişinin henüz kasası yok.'],
  'You have confirmed another recovery key since. This one does not work any more.': [
    'از آن پس کلید بازیابی دیگری را تأیید کرده‌اید. این یکی دیگر کار نمی‌کند.',
    'O zamandan beri başka bir kurtarma anahtarını onayladınız. Bu artık çalışmıyor.',
  ],
  'This recovery is not approved, or its time is over. Please ask again.': [
    'این بازیابی تأیید نشده یا زمانش تمام شده است. لطفاً دوباره درخواست کنید.',
    'Bu kurtarma onaylanmadı ya da süresi doldu. Lütfen yeniden isteyin.',
  ],
  'This person does not ask for a recovery. They begin it in their vault, with their recovery key.': [
    'این شخص درخواست بازیابی نداده است. او آن را در گاوصندوق خود با کلید بازیابی آغاز می‌کند.',
    'Bu kişi kurtarma istemiyor. Kurtarma, kişinin kasasında kurtarma anahtarıyla başlar.',
  ],
  'Another administrator has to approve the recovery of your own vault.': [
    'بازیابی گاوصندوق خودتان را باید مدیر دیگری تأیید کند.',
    'Kendi kasanızın kurtarılmasını başka bir yönetici onaylamalıdır.',
  ],

  'The recovery key of your vault was replaced': [
    'کلید بازیابی گاوصندوق شما عوض شد',
    'Kasanızın kurtarma anahtarı değiştirildi',
  ],
  'Only the new one works from now on.\n\nIf it was not you who did this, set a new password for your account at once, and tell an admin of your workspace.':
    [
      'از این پس فقط کلید تازه کار می‌کند.\n\nاگر این کار را شما نکرده‌اید، فوراً رمز تازه‌ای برای حساب خود بگذارید و به مدیر ورکاسپیس خود خبر دهید.',
      'Bundan sonra yalnızca yenisi çalışır.\n\nBunu siz yapmadıysanız hemen hesabınız için yeni bir şifre belirleyin ve çalışma alanınızın bir adminine haber verin.',
    ],

  // Items
  'Somebody has changed this item in the meantime. Please look at it again.': [
    'در این میان کسی این آیتم را تغییر داده است. لطفاً دوباره نگاهش کنید.',
    'Bu arada biri bu öğeyi değiştirdi. Lütfen yeniden bakın.',
  ],
  'Move the item to the trash first.': ['ابتدا آیتم را به سطل زباله ببرید.', 'Önce öğeyi çöp kutusuna taşıyın.'],
  'Your vault is full. Delete something from its trash first.': [
    'گاوصندوق شما پر است. ابتدا چیزی را از سطل زبالهٔ آن حذف کنید.',
    'Kasanız dolu. Önce çöp kutusundan bir şey silin.',
  ],
  'Choose the workspace of this item.': ['ورکاسپیس این آیتم را انتخاب کنید.', 'Bu öğenin çalışma alanını seçin.'],

  // Sharing
  'A company item can only be shared within its workspace.': [
    'آیتم سازمانی را فقط درون ورکاسپیس خودش می‌توان به اشتراک گذاشت.',
    'Bir şirket öğesi yalnızca kendi çalışma alanında paylaşılabilir.',
  ],
  'Vault items can only be shared with members of a workspace to which both of you belong.': [
    'آیتم‌های گاوصندوق را فقط با اعضای ورکاسپیس مشترکتان می‌توان به اشتراک گذاشت.',
    'Kasa öğeleri yalnızca ikinizin de ait olduğu bir çalışma alanının üyeleriyle paylaşılabilir.',
  ],
  'This request was decided already.': [
    'دربارهٔ این درخواست پیش‌تر تصمیم گرفته شده است.',
    'Bu istek hakkında zaten karar verildi.',
  ],
  'Choose the workspace in which you share it.': [
    'ورکاسپیسی را که در آن به اشتراک می‌گذارید انتخاب کنید.',
    'Paylaştığınız çalışma alanını seçin.',
  ],
  'Choose an end in the future.': ['پایانی در آینده انتخاب کنید.', 'Gelecekte bir bitiş seçin.'],

  // News
  '{0} has shared a vault item with you': [
    '{0} یک آیتم گاوصندوق را با شما به اشتراک گذاشت',
    '{0} sizinle bir kasa öğesi paylaştı',
  ],
  '{0} asks for an item of your vault': [
    '{0} به یکی از آیتم‌های گاوصندوق شما دسترسی می‌خواهد',
    '{0} kasanızdaki bir öğeye erişmek istiyor',
  ],
  '{0} has given you access to a vault item': [
    '{0} به شما دسترسی به یک آیتم گاوصندوق داد',
    '{0} size bir kasa öğesine erişim verdi',
  ],
  '{0} has declined your request for a vault item': [
    '{0} درخواست شما برای یک آیتم گاوصندوق را رد کرد',
    '{0} bir kasa öğesi için isteğinizi reddetti',
  ],
  '{0} asks for your approval to recover their vault': [
    '{0} برای بازیابی گاوصندوق خود تأیید شما را می‌خواهد',
    '{0} kasasını kurtarmak için onayınızı istiyor',
  ],
  '{0} has approved the recovery of your vault': [
    '{0} بازیابی گاوصندوق شما را تأیید کرد',
    '{0} kasanızın kurtarılmasını onayladı',
  ],
  'Approve it under People, in the menu beside their name.': [
    'آن را در بخش افراد، در منوی کنار نامش، تأیید کنید.',
    'Kişiler bölümünde, adının yanındaki menüden onaylayın.',
  ],
  'Open your vault to see more.': ['برای دیدن جزئیات گاوصندوق خود را باز کنید.', 'Ayrıntılar için kasanızı açın.'],
  'You look after more company items of the vault now: {0}': [
    'اکنون از آیتم‌های سازمانی بیشتری در گاوصندوق نگهداری می‌کنید: {0}',
    'Artık kasadaki daha fazla şirket öğesinden siz sorumlusunuz: {0}',
  ],
  'Whoever did so can not open them any more.': [
    'کسی که از آن‌ها نگهداری می‌کرد دیگر نمی‌تواند آن‌ها را باز کند.',
    'Onlardan sorumlu olan kişi artık onları açamıyor.',
  ],
  '{0} still knows what is in an item of your vault': [
    '{0} هنوز می‌داند در یکی از آیتم‌های گاوصندوق شما چیست',
    '{0} kasanızdaki bir öğede ne olduğunu hâlâ biliyor',
  ],
  'You look after it now. If there is a password in it, change that.': [
    'اکنون شما از آن نگهداری می‌کنید. اگر رمزی در آن هست، عوضش کنید.',
    'Artık ondan siz sorumlusunuz. İçinde bir şifre varsa değiştirin.',
  ],
})
