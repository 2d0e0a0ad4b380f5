import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'A key needs a name and something that it opens.': [
    'کلید به یک نام و دست‌کم یک دسترسی نیاز دارد.',
    'Anahtarın bir adı ve en az bir erişimi olmalı.',
  ],
  'Enter the issuer, the client ID and the client secret.': [
    'صادرکننده، شناسهٔ کلاینت و رمز کلاینت را وارد کنید.',
    'Yayınlayanı, istemci kimliğini ve istemci şifresini girin.',
  ],
  'This key would have ended already.': [
    'این کلید از همین حالا منقضی شده است.',
    'Bu anahtarın süresi şimdiden dolmuş olurdu.',
  ],
  'Workspace API': ['API ورکاسپیس', 'Çalışma alanı API’si'],
  'API keys': ['کلیدهای API', 'API anahtarları'],
  'Programs show a key to reach this workspace below {0}.': [
    'برنامه‌ها با نشان دادن کلید، زیر نشانی {0} به این ورکاسپیس می‌رسند.',
    'Programlar bu çalışma alanına {0} altında bir anahtarla ulaşır.',
  ],
  'Key name': ['نام کلید', 'Anahtar adı'],
  'What the key opens': ['کلید چه چیزی را باز می‌کند', 'Anahtarın açtıkları'],
  'Events of automations': ['رویدادهای اتوماسیون', 'Otomasyon olayları'],
  'Reading customers and their records': ['خواندن مشتریان و پرونده‌هایشان', 'Müşterileri ve kayıtlarını okuma'],
  'Changing customers and their records': ['تغییر مشتریان و پرونده‌هایشان', 'Müşterileri ve kayıtlarını değiştirme'],
  'Observations of an accounting system': ['گزارش‌های سیستم حسابداری', 'Muhasebe programından veri alma'],
  'Ends on': ['پایان اعتبار', 'Bitiş tarihi'],
  'Without a date it never ends.': ['بدون تاریخ، پایانی ندارد.', 'Tarih yoksa süresi dolmaz.'],
  'Create key': ['ایجاد کلید', 'Anahtar oluştur'],
  'No keys yet': ['هنوز کلیدی نیست', 'Henüz anahtar yok'],
  'Copy this now. It is not shown again.': [
    'اکنون آن را کپی کنید. دوباره نمایش داده نمی‌شود.',
    'Bunu şimdi kopyalayın. Yeniden gösterilmez.',
  ],
  'New key': ['کلید جدید', 'Yeni anahtar'],
  'Could not be copied': ['کپی نشد', 'Kopyalanamadı'],
  'Made by {0} on {1}': ['ساختهٔ {0} در {1}', '{0} tarafından {1} tarihinde oluşturuldu'],
  'Ended: {0} is not in the workspace any more. Make a new one for what still needs it.': [
    'پایان‌یافته: {0} دیگر در ورکاسپیس نیست. برای آنچه هنوز به آن نیاز دارد، مورد تازه‌ای بسازید.',
    'Sona erdi: {0} artık çalışma alanında değil. Hâlâ ihtiyaç duyanlar için yenisini oluşturun.',
  ],
  'Ended: {0} may not use the CRM any more. Make a new one for what still needs it.': [
    'پایان‌یافته: {0} دیگر اجازهٔ استفاده از CRM را ندارد. برای آنچه هنوز به آن نیاز دارد، مورد تازه‌ای بسازید.',
    'Sona erdi: {0} artık CRM’i kullanamaz. Hâlâ ihtiyaç duyanlar için yenisini oluşturun.',
  ],
  'Ended: {0} may not manage people any more. Make a new one for what still needs it.': [
    'پایان‌یافته: {0} دیگر اجازهٔ مدیریت افراد را ندارد. برای آنچه هنوز به آن نیاز دارد، مورد تازه‌ای بسازید.',
    'Sona erdi: {0} artık kişileri yönetemez. Hâlâ ihtiyaç duyanlar için yenisini oluşturun.',
  ],
  '{0} does not own the workspace any more, and may still know this.': [
    '{0} دیگر مالک ورکاسپیس نیست و شاید هنوز این را بداند.',
    '{0} artık çalışma alanının sahibi değil ve bunu hâlâ biliyor olabilir.',
  ],
  'ends on {0}': ['پایان در {0}', 'bitiş {0}'],
  'last used on {0}': ['آخرین استفاده در {0}', 'son kullanım {0}'],
  'never used': ['هرگز استفاده نشده', 'hiç kullanılmadı'],
  Revoke: ['لغو', 'İptal et'],
  'Revoke {0}?': ['{0} لغو شود؟', '{0} iptal edilsin mi?'],
  'Whatever uses it loses access at once.': [
    'هرچه از آن استفاده می‌کند بی‌درنگ دسترسی‌اش را از دست می‌دهد.',
    'Onu kullanan her şey erişimini hemen kaybeder.',
  ],
  'Load more': ['بیشتر', 'Daha fazla'],

  'User provisioning (SCIM)': ['همگام‌سازی کاربران (SCIM)', 'Kullanıcı sağlama (SCIM)'],
  'The directory of your company creates, changes and deactivates people here.': [
    'فهرست کاربران شرکت شما، افراد را اینجا می‌سازد، تغییر می‌دهد و غیرفعال می‌کند.',
    'Şirketinizin dizini buradaki kişileri oluşturur, değiştirir ve devre dışı bırakır.',
  ],
  'No token yet': ['هنوز توکنی نیست', 'Henüz anahtar yok'],
  'Create token': ['ایجاد توکن', 'Anahtar oluştur'],
  'Rotate token': ['تعویض توکن', 'Belirteci yenile'],
  'New token': ['توکن جدید', 'Yeni anahtar'],
  'the SCIM token': ['توکن SCIM', 'SCIM belirteci'],

  'Identity provider': ['ارائه‌دهندهٔ هویت', 'Kimlik sağlayıcı'],
  'Signs in people whose accounts this workspace has made, and who are in no other. It speaks OpenID Connect.': [
    'افرادی را وارد می‌کند که این ورکاسپیس حسابشان را ساخته و در ورکاسپیس دیگری نیستند. با OpenID Connect کار می‌کند.',
    'Hesabını bu çalışma alanının oluşturduğu ve başka alanda olmayan kişilerin oturumunu açar. OpenID Connect kullanır.',
  ],
  'Issuer address': ['نشانی صادرکننده', 'Sağlayıcı adresi'],
  'Client ID': ['شناسهٔ کلاینت', 'İstemci kimliği'],
  'Client secret': ['رمز کلاینت', 'İstemci gizli anahtarı'],
  'Stored. Enter another one only to change it.': [
    'ذخیره شده است. فقط برای تغییر، مقدار تازه وارد کنید.',
    'Kayıtlı. Yalnızca değiştirmek için yenisini girin.',
  ],
  'Address to return to': ['نشانی بازگشت', 'Dönüş adresi'],
  'Save provider': ['ذخیرهٔ ارائه‌دهنده', 'Sağlayıcıyı kaydet'],

  'Key creation could not be confirmed. Refresh the list and revoke an unwanted key before creating another.': [
    'ساخت کلید تأیید نشد. فهرست را تازه کنید و پیش از ساختن کلیدی دیگر، کلید ناخواسته را لغو کنید.',
    'Anahtarın oluşup oluşmadığı belli değil. Listeyi yenileyin; istemediğiniz bir anahtar varsa iptal edin.',
  ],
  'More keys could not load.': ['کلیدهای بیشتر بارگذاری نشد.', 'Daha fazla anahtar yüklenemedi.'],
  'The key could not be revoked.': ['کلید لغو نشد.', 'Anahtar iptal edilemedi.'],
  'Token rotation could not be confirmed. Refresh and check its status.': [
    'تعویض توکن تأیید نشد. صفحه را تازه کنید و وضعیت آن را ببینید.',
    'Anahtarın yenilenip yenilenmediği belli değil. Sayfayı yenileyip bakın.',
  ],
  'The identity provider could not be saved.': ['ارائه‌دهندهٔ هویت ذخیره نشد.', 'Kimlik sağlayıcı kaydedilemedi.'],
})
