import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Provider phonebook groups': ['گروه‌های دفتر تلفن ارائه‌دهنده', 'Sağlayıcı telefon rehberi grupları'],
  'Select an existing Twilio Sync Map as a group. Verification checks reading; each write has its own confirmed result. This does not provision a service or map.':
    [
      'یک Sync Map موجود در Twilio را به‌عنوان گروه انتخاب کنید. تأیید، خواندن را بررسی می‌کند و هر نوشتن نتیجهٔ تأییدشدهٔ خود را دارد. این کار سرویس یا Map تازه نمی‌سازد.',
      'Var olan bir Twilio Sync Map’i grup olarak seçin. Doğrulama okumayı denetler; her yazmanın kendi onaylanmış sonucu vardır. Bu, yeni bir hizmet veya Map oluşturmaz.',
    ],
  'Existing or new group': ['گروه موجود یا تازه', 'Var olan veya yeni grup'],
  'Select an existing provider map': ['انتخاب Map موجود ارائه‌دهنده', 'Sağlayıcıdaki bir Map’i seç'],
  'Needs verification': ['نیازمند تأیید', 'Doğrulama gerekiyor'],
  Enabled: ['فعال', 'Etkin'],
  'Existing Sync service SID': ['SID سرویس Sync موجود', 'Var olan Sync hizmetinin SID’i'],
  'Existing Sync map SID': ['SID Sync Map موجود', 'Var olan Sync Map’in SID’i'],
  '{0} and 32 digits or letters up to F': ['{0} و ۳۲ رقم یا حرف تا F', '{0} ve F’ye kadar 32 rakam veya harf'],
  'Allow reviewed writes to this group': [
    'اجازهٔ نوشتن بازبینی‌شده در این گروه',
    'Bu gruba gözden geçirilmiş yazmalara izin ver',
  ],
  'Credential replacement requires a new group verification. Pausing invalidates queued writes before submission and never repeats an unknown write.':
    [
      'پس از تعویض اطلاعات ورود، گروه باید دوباره تأیید شود. توقف، نوشتن‌های در صف را پیش از ارسال باطل می‌کند و نوشتنی را که نتیجه‌اش نامعلوم است تکرار نمی‌کند.',
      'Giriş bilgileri değişince grup yeniden doğrulanmalıdır. Duraklatma, sıradaki yazmaları gönderilmeden geçersiz kılar ve sonucu bilinmeyen bir yazmayı asla yinelemez.',
    ],
  'Verify and save group': ['تأیید و ذخیرهٔ گروه', 'Grubu doğrula ve kaydet'],
  'Pause group': ['توقف گروه', 'Grubu duraklat'],

  'Reviewed provider phonebook': ['دفتر تلفن ارائه‌دهنده با بازبینی', 'Gözden geçirilmiş sağlayıcı rehberi'],
  'Review phonebook write': ['بازبینی نوشتن در دفتر تلفن', 'Rehbere yazmayı gözden geçir'],
  'A manager can select and verify an existing Twilio Sync group in panel settings.': [
    'مدیر می‌تواند یک گروه موجود Twilio Sync را در تنظیمات پنل انتخاب و تأیید کند.',
    'Bir yönetici, panel ayarlarında var olan bir Twilio Sync grubunu seçip doğrulayabilir.',
  ],
  'My original operations': ['عملیات من', 'İşlemlerim'],
  'More operations': ['عملیات بیشتر', 'Daha fazla işlem'],
  'Queued before submission': ['در صف پیش از ارسال', 'Gönderilmeden önce sırada'],
  'Submission started; do not repeat': ['ارسال آغاز شده؛ تکرار نکنید', 'Gönderim başladı; yinelemeyin'],
  'Unconfirmed; reconcile original write': [
    'تأییدنشده؛ نوشتن اصلی را تطبیق دهید',
    'Onaylanmadı; özgün yazmayı karşılaştırın',
  ],
  'Provider projection confirmed': ['در دفتر ارائه‌دهنده تأیید شد', 'Sağlayıcıda onaylandı'],
  'External edit conflict; review again': [
    'تداخل با ویرایش بیرونی؛ دوباره بازبینی کنید',
    'Dış düzenlemeyle çakışma; yeniden gözden geçirin',
  ],
  'Provider rejected the write': ['ارائه‌دهنده نوشتن را رد کرد', 'Sağlayıcı yazmayı reddetti'],
  'Not submitted': ['ارسال نشد', 'Gönderilmedi'],
  'Cancelled before submission': ['پیش از ارسال لغو شد', 'Gönderilmeden iptal edildi'],
  'Cancel before submission': ['لغو پیش از ارسال', 'Gönderilmeden iptal et'],
  'Reconcile original write': ['تطبیق نوشتن اصلی', 'Özgün yazmayı karşılaştır'],
  'A missing provider item does not authorize another submission. Reconciliation checks only the original operation.': [
    'نبودن مورد نزد ارائه‌دهنده اجازهٔ ارسال دوباره نیست. تطبیق فقط عملیات اصلی را بررسی می‌کند.',
    'Sağlayıcıda öğenin bulunmaması yeni bir gönderime izin vermez. Karşılaştırma yalnızca özgün işlemi denetler.',
  ],

  'Review phonebook projection': ['بازبینی نوشتن در دفتر تلفن ارائه‌دهنده', 'Rehber kaydını gözden geçir'],
  'Write reviewed phonebook projection': ['نوشتن مورد بازبینی‌شده', 'Gözden geçirilen kaydı yaz'],
  'Original contact': ['راه تماس اصلی', 'Özgün iletişim bilgisi'],
  'Verified group': ['گروه تأییدشده', 'Doğrulanmış grup'],
  'Current projection': ['مورد کنونی', 'Şimdiki kayıt'],
  'The existing provider item will be updated only at this reviewed revision.': [
    'مورد موجود نزد ارائه‌دهنده فقط در همین نسخهٔ بازبینی‌شده به‌روز می‌شود.',
    'Sağlayıcıdaki öğe yalnızca gözden geçirilen bu sürümde güncellenir.',
  ],
  'A new item will use this original contact’s stable key.': [
    'مورد تازه‌ای با کلید ثابت همین راه تماس ساخته می‌شود.',
    'Yeni öğe, bu iletişim bilgisinin değişmeyen anahtarını kullanır.',
  ],
  'Other provider fields are preserved. An unconfirmed write is never repeated; reconcile the original result. The canonical Ririda customer and contact remain authoritative.':
    [
      'فیلدهای دیگر ارائه‌دهنده حفظ می‌شود. نوشتن تأییدنشده هرگز تکرار نمی‌شود؛ نتیجهٔ اصلی را تطبیق دهید. مشتری و راه تماس در ریریدا تغییر نمی‌کنند.',
      'Sağlayıcıdaki diğer alanlar korunur. Onaylanmayan bir yazma asla yinelenmez; özgün sonucu karşılaştırın. Ririda’daki müşteri ve iletişim bilgisi esastır.',
    ],
  'I reviewed this exact customer, contact and current provider group for writing.': [
    'همین مشتری، راه تماس و گروه کنونی ارائه‌دهنده را برای نوشتن بازبینی کردم.',
    'Yazma için tam olarak bu müşteriyi, iletişim bilgisini ve sağlayıcı grubunu gözden geçirdim.',
  ],

  'Add to the phone book': ['افزودن به دفتر تلفن', 'Telefon rehberine ekle'],
  'Import a Vault phone contact': ['ورود شماره از گاوصندوق', 'Kasadan telefon aktar'],
  'Only this name and number leave the vault. This closes when you turn to another window.': [
    'فقط همین نام و شماره از گاوصندوق بیرون می‌آید. اگر به پنجرهٔ دیگری بروید، این بسته می‌شود.',
    'Kasadan yalnızca bu ad ve numara çıkar. Başka bir pencereye geçtiğinizde bu kapanır.',
  ],
  'Import selected contact': ['ورود مخاطب انتخاب‌شده', 'Seçilen kişiyi aktar'],
  'Selected name': ['نام انتخاب‌شده', 'Seçilen ad'],
  'Selected phone': ['شمارهٔ انتخاب‌شده', 'Seçilen telefon'],
  Country: ['کشور', 'Ülke'],
  'This phone is shared. Review every candidate and confirm why the identity is separate.': [
    'این شماره مشترک است. همهٔ نامزدها را بازبینی کنید و بنویسید چرا هویت جداست.',
    'Bu telefon paylaşılıyor. Tüm adayları gözden geçirin ve kimliğin neden ayrı olduğunu belirtin.',
  ],
  'Reason for a separate identity': ['دلیل جدا بودن هویت', 'Ayrı kimliğin nedeni'],
  'Import only this name and phone into the workspace phone book.': [
    'فقط همین نام و شماره وارد دفتر تلفن ورکاسپیس شود.',
    'Çalışma alanının telefon rehberine yalnızca bu ad ve telefon aktarılsın.',
  ],
  '“{0}” is in the phone book': ['«{0}» در دفتر تلفن است', '“{0}” telefon rehberinde'],
  'Start by selecting an unlocked phone item in Vault.': [
    'ابتدا یک شمارهٔ بازشده را در گاوصندوق انتخاب کنید.',
    'Önce Kasa’da kilidi açılmış bir telefon öğesi seçin.',
  ],
  'Open a phone number there, and choose “Add to the phone book”. Nothing else leaves the vault.': [
    'آنجا یک شماره را باز کنید و «افزودن به دفتر تلفن» را بزنید. چیز دیگری از گاوصندوق بیرون نمی‌آید.',
    'Orada bir telefon numarasını açıp “Telefon rehberine ekle”yi seçin. Kasadan başka bir şey çıkmaz.',
  ],
  'Open the vault': ['باز کردن گاوصندوق', 'Kasayı aç'],
})
