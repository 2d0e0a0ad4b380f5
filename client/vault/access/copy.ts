/*
 * Holds the wording of sharing, folders, requests and history in the vault, in three languages.
 * The English text is itself the key: code takes `t` from `useText` and calls it with that text,
 * and beside it stand the translations. The hooks for action labels, share labels and the key
 * question draw their words from this table. Text with a number or a name in it carries places
 * such as `{0}`, which the caller fills with further arguments.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Each pair is Persian first, Turkish second, and nothing but the place in the pair tells them
 * apart. An English text altered here has to be altered in the same way in each call that names
 * it. `{0}` and `{1}` must stay in both translations, though they may move: 'Share “{0}”' begins
 * with the item's name in Turkish. `t('The key of {0} has changed', 'Sara')` puts the name where
 * `{0}` stands. One and many are separate entries, so the caller chooses between '1 of your
 * requests…' and '{0} of your requests…'. A repeated key is a type error, so one English text has
 * one translation per language.
 */
export const { useText, textIn } = defineCopy({
  // Folders
  'Create Folder': ['ایجاد پوشه', 'Klasör oluştur'],
  'Edit Folder': ['ویرایش پوشه', 'Klasörü düzenle'],
  'Organize vault items by folder.': [
    'آیتم‌های صندوق اطلاعات را با پوشه‌ها مرتب کنید.',
    'Kasa öğelerini klasörlerle düzenleyin.',
  ],
  'Folder name': ['نام پوشه', 'Klasör adı'],

  // Sharing
  'Share “{0}”': ['اشتراک‌گذاری «{0}»', '“{0}” öğesini paylaş'],
  'Only those who manage this item can share it. Ask {0}.': [
    'فقط کسانی که این آیتم را مدیریت می‌کنند می‌توانند آن را به اشتراک بگذارند. از {0} بخواهید.',
    'Bu öğeyi yalnızca onu yönetenler paylaşabilir. {0} kişisinden isteyin.',
  ],
  'Nobody else can open this item.': ['کس دیگری نمی‌تواند این آیتم را باز کند.', 'Bu öğeyi başka kimse açamaz.'],
  'People with access': ['افراد دارای دسترسی', 'Erişimi olanlar'],
  'What they can do': ['چه کاری می‌توانند بکنند', 'Ne yapabilirler'],
  'For how long': ['برای چه مدت', 'Ne kadar süre'],
  'Guests and interns can’t share anything of their vault here.': [
    'مهمان‌ها و کارآموزها اینجا نمی‌توانند چیزی از گاوصندوق خود را به اشتراک بگذارند.',
    'Misafirler ve stajyerler burada kasalarından bir şey paylaşamaz.',
  ],
  'Share with': ['اشتراک با', 'Şununla paylaş'],
  'Without a vault yet, so that nothing can be shared with them: {0}': [
    'هنوز گاوصندوق ندارند و نمی‌توان چیزی با آن‌ها به اشتراک گذاشت: {0}',
    'Henüz kasası olmadığı için kendileriyle bir şey paylaşılamayanlar: {0}',
  ],
  'The item was not shared': ['آیتم به اشتراک گذاشته نشد', 'Öğe paylaşılmadı'],
  'Can view': ['می‌بیند', 'Görebilir'],
  'Can edit': ['ویرایش می‌کند', 'Düzenleyebilir'],
  'Can edit and share': ['ویرایش می‌کند و به اشتراک می‌گذارد', 'Düzenleyip paylaşabilir'],
  'No end': ['بی‌پایان', 'Sonsuz'],
  '1 day': ['۱ روز', '1 gün'],
  'Access has ended': ['دسترسی پایان یافته است', 'Erişim sona erdi'],
  'Until {0}': ['تا {0}', '{0} tarihine kadar'],
  '{0} access: {1}': ['دسترسی {0}: {1}', '{0} erişimi: {1}'],
  'Access not changed': ['دسترسی تغییر نکرد', 'Erişim değişmedi'],
  'Remove access': ['حذف دسترسی', 'Erişimi kaldır'],
  'Remove the access of {0}?': ['دسترسی {0} حذف شود؟', '{0} kişisinin erişimi kaldırılsın mı?'],
  'They may have kept what is in this item. If that is a password, choose a new one afterwards, where it is used and here.':
    [
      'شاید محتوای این آیتم را نگه داشته باشد. اگر رمزی در آن است، پس از این رمز تازه‌ای بگذارید؛ هم جایی که به کار می‌رود و هم اینجا.',
      'Bu öğenin içindekileri saklamış olabilir. İçinde bir şifre varsa sonra hem kullanıldığı yerde hem burada yenisini belirleyin.',
    ],
  'The key of {0} has changed': ['کلید {0} تغییر کرده است', '{0} kişisinin anahtarı değişti'],
  'It changes when somebody makes a new account, or when another person tries to read along. Ask them in another way before you go on.':
    [
      'کلید وقتی تغییر می‌کند که کسی حساب تازه‌ای بسازد، یا وقتی شخص دیگری بخواهد پنهانی بخواند. پیش از ادامه، از راه دیگری از خودش بپرسید.',
      'Anahtar, biri yeni bir hesap açtığında ya da başka biri gizlice okumaya çalıştığında değişir. Devam etmeden önce kendisine başka bir yoldan sorun.',
    ],
  'Share anyway': ['با این حال به اشتراک بگذار', 'Yine de paylaş'],

  // Requests and history
  'Access & security': ['دسترسی و امنیت', 'Erişim ve güvenlik'],
  'Access approvals, company Vault catalog, and Vault sign-in history.': [
    'درخواست‌های دسترسی، دارایی‌های سازمانی و تاریخچه ورود به صندوق.',
    'Erişim onayları, şirket kasasının dizini ve kasa oturum geçmişi.',
  ],
  'Needs your approval': ['نیازمند تأیید شما', 'Onayınızı bekliyor'],
  'No pending approval requests.': ['درخواست در انتظاری وجود ندارد.', 'Bekleyen onay isteği yok.'],
  'Secure item': ['آیتم امن', 'Güvenli öğe'],
  Decline: ['نپذیرفتن', 'Reddet'],
  'Could not approve access': ['تأیید دسترسی انجام نشد', 'Erişim onaylanamadı'],
  'The secure key material needed for approval is unavailable.': [
    'کلید امن لازم برای تأیید در دسترس نیست.',
    'Onaylamak için gereken anahtar bu cihazda yok.',
  ],
  'The request was not declined': ['درخواست رد نشد', 'İstek reddedilmedi'],
  'Company Vault catalog': ['فهرست صندوق سازمانی', 'Şirket kasası dizini'],
  'Select a workspace to browse its company Vault.': [
    'برای مشاهده فهرست یک ورکاسپیس انتخاب کنید.',
    'Şirket kasasına göz atmak için bir çalışma alanı seçin.',
  ],
  'There is nothing that you could not open already.': [
    'چیزی نیست که همین حالا نتوانید باز کنید.',
    'Zaten açamadığınız bir şey yok.',
  ],
  'An item of {0}': ['آیتمی از {0}', '{0} kişisinin bir öğesi'],
  Request: ['درخواست', 'Talep'],
  'Nobody can open it any more': ['دیگر کسی نمی‌تواند بازش کند', 'Artık kimse açamıyor'],
  Pending: ['در انتظار', 'Bekliyor'],
  'Access request sent': ['درخواست دسترسی ارسال شد', 'Erişim isteği gönderildi'],
  'Could not request access': ['ارسال درخواست انجام نشد', 'Erişim istenemedi'],
  '1 of your requests is awaiting review.': ['۱ درخواست شما در انتظار بررسی است.', '1 isteğiniz incelenmeyi bekliyor.'],
  '{0} of your requests are awaiting review.': [
    '{0} درخواست شما در انتظار بررسی است.',
    '{0} isteğiniz incelenmeyi bekliyor.',
  ],
  'Security history': ['تاریخچه امنیتی', 'Güvenlik geçmişi'],
  'No security events recorded yet.': ['هنوز رویداد امنیتی ثبت نشده است.', 'Henüz güvenlik olayı kaydedilmedi.'],
  'Vault unlocked': ['گاوصندوق باز شد', 'Kasanın kilidi açıldı'],
  'Secure item created': ['آیتم امن ساخته شد', 'Güvenli öğe oluşturuldu'],
  'Secure item opened': ['آیتم امن باز شد', 'Güvenli öğe açıldı'],
  'Secure item updated': ['آیتم امن تغییر کرد', 'Güvenli öğe güncellendi'],
  'Item moved to trash': ['آیتم به سطل زباله رفت', 'Öğe çöp kutusuna taşındı'],
  'Item restored': ['آیتم بازگردانده شد', 'Öğe geri yüklendi'],
  'Item permanently deleted': ['مورد برای همیشه حذف شد', 'Öğe kalıcı olarak silindi'],
  'Access requested': ['درخواست دسترسی ثبت شد', 'Erişim istendi'],
  'Access approved': ['دسترسی تأیید شد', 'Erişim onaylandı'],
  'Access declined': ['دسترسی رد شد', 'Erişim reddedildi'],
  'Access granted': ['دسترسی داده شد', 'Erişim verildi'],
  'Access changed': ['دسترسی تغییر کرد', 'Erişim değişti'],
  'Recovery key confirmed': ['کلید بازیابی تأیید شد', 'Kurtarma anahtarı onaylandı'],
  'Access revoked': ['دسترسی لغو شد', 'Erişim kaldırıldı'],
})
