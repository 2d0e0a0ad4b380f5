import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Data lifecycle': ['چرخهٔ عمر داده‌ها', 'Veri yaşam döngüsü'],
  Customer: ['مشتری', 'Müşteri'],
  'Search customers': ['جستجوی مشتریان', 'Müşteri ara'],
  'No customer fits.': ['مشتری‌ای پیدا نشد.', 'Uyan müşteri yok.'],
  'Choose a file': ['انتخاب فایل', 'Dosya seç'],
  'Version {0}': ['نسخهٔ {0}', '{0}. sürüm'],

  'Retention policy': ['سیاست نگهداری', 'Saklama politikası'],
  'No retention policy yet': ['هنوز سیاست نگهداری نیست', 'Henüz saklama politikası yok'],
  'Customers can be erased once your business has approved one.': [
    'وقتی کسب‌وکارتان سیاستی را تأیید کند، می‌توان مشتریان را پاک کرد.',
    'İşletmeniz bir politika onayladığında müşteriler silinebilir.',
  ],
  '{0} days after the latest change or archive': [
    '{0} روز پس از آخرین تغییر یا بایگانی',
    'Son değişiklik ya da arşivden {0} gün sonra',
  ],
  'Nobody can be erased': ['هیچ‌کس پاک نمی‌شود', 'Kimse silinemez'],
  'Review policy': ['بازبینی سیاست', 'Politikayı incele'],
  'Review retention policy': ['بازبینی سیاست نگهداری', 'Saklama politikasını incele'],
  'Publish an explicit version approved by your business. No legal retention interval is supplied by the application.':
    [
      'نسخه‌ای روشن را منتشر کنید که کسب‌وکارتان تأیید کرده است. برنامه هیچ مدت قانونی نگهداری پیشنهاد نمی‌کند.',
      'İşletmenizin onayladığı açık bir sürüm yayımlayın. Uygulama yasal bir saklama süresi önermez.',
    ],
  'Minimum retention days after the latest identity change or archive': [
    'کمترین روزهای نگهداری پس از آخرین تغییر هویت یا بایگانی',
    'Son kimlik değişikliği veya arşivden sonra en az saklama günü',
  ],
  'Business policy approval reference': ['مرجع تأیید سیاست کسب‌وکار', 'İşletme politikası onay referansı'],
  'Protected evidence policy reference': ['مرجع سیاست مدارک محافظت‌شده', 'Korunan kanıt politikası referansı'],
  'Independent protected backup journal reference': [
    'مرجع دفتر پشتیبان مستقل و محافظت‌شده',
    'Bağımsız korunan yedek günlüğü referansı',
  ],
  'Allow reviewed erasure under this policy': [
    'اجازهٔ پاک‌سازی بازبینی‌شده با این سیاست',
    'Bu politikayla incelenmiş silmeye izin ver',
  ],
  'I reviewed the approved policy and its exact boundaries': [
    'سیاست تأییدشده و مرزهای دقیق آن را بازبینی کردم',
    'Onaylı politikayı ve kesin sınırlarını inceledim',
  ],
  'Publish policy version': ['انتشار نسخهٔ سیاست', 'Politika sürümünü yayımla'],

  'Erases canonical profile names and all active or retired contact details.': [
    'نام پروفایل‌ها و همهٔ راه‌های تماس فعال یا کنارگذاشته پاک می‌شود.',
    'Profil adları ile etkin ya da eski tüm iletişim bilgileri silinir.',
  ],
  'Accounting, issued quotes, mail and message/consent evidence remain with their native owners.': [
    'حسابداری، پیش‌فاکتورهای صادرشده، ایمیل و مدارک پیام و رضایت نزد صاحبان اصلی می‌ماند.',
    'Muhasebe, verilen teklifler, e-posta ile mesaj ve onay kanıtları asıl sahiplerinde kalır.',
  ],
  'Cases, Tasks, files, custom properties and immutable audit/import provenance follow the declared protected-evidence policy.':
    [
      'پرونده‌ها، کارها، فایل‌ها، ویژگی‌ها و سابقهٔ تغییرناپذیر از سیاست مدارک محافظت‌شده پیروی می‌کند.',
      'Kayıtlar, görevler, dosyalar, özel alanlar ve değişmez geçmiş, korunan kanıt politikasına uyar.',
    ],
  'Original IDs and minimal tombstones remain to prevent restoration. Remote provider deletion requires a separate reviewed operation.':
    [
      'شناسه‌ها و نشانه‌ای کوچک می‌ماند تا بازیابی نشود. حذف نزد سرویس‌های بیرونی کار جداگانه‌ای است.',
      'Geri gelmemesi için kimlik numaraları ve küçük bir iz kalır. Dış sağlayıcılardaki silme ayrı bir işlemdir.',
    ],

  'Legal hold': ['نگهداری قانونی', 'Yasal saklama'],
  'Legal holds': ['نگهداری‌های قانونی', 'Yasal saklamalar'],
  'Create legal hold': ['ایجاد نگهداری قانونی', 'Yasal saklama oluştur'],
  'Review hold release': ['بازبینی آزادسازی نگهداری', 'Saklamanın kaldırılmasını incele'],
  'The hold remains in immutable history. A release needs its current version and approval reference.': [
    'نگهداری در سابقهٔ تغییرناپذیر می‌ماند. آزادسازی به نسخهٔ فعلی و مرجع تأیید نیاز دارد.',
    'Saklama değişmez geçmişte kalır. Kaldırmak için güncel sürümü ve onay referansı gerekir.',
  ],
  'Hold scope': ['دامنهٔ نگهداری', 'Saklama kapsamı'],
  'Entire workspace': ['کل ورکاسپیس', 'Tüm çalışma alanı'],
  'Hold approval reference': ['مرجع تأیید نگهداری', 'Saklama onay referansı'],
  'Place hold': ['ثبت نگهداری', 'Saklamayı koy'],
  'Release reviewed hold': ['آزادسازی نگهداری بازبینی‌شده', 'İncelenen saklamayı kaldır'],
  Release: ['آزادسازی', 'Kaldır', 'a hold'],
  'Release the hold: {0}': ['آزادسازی نگهداری: {0}', 'Saklamayı kaldır: {0}'],

  'Earlier policies and released holds': [
    'سیاست‌های پیشین و نگهداری‌های آزادشده',
    'Önceki politikalar ve kaldırılan saklamalar',
  ],
  'Earlier policies': ['سیاست‌های پیشین', 'Önceki politikalar'],
  'Released legal holds': ['نگهداری‌های قانونی آزادشده', 'Kaldırılan yasal saklamalar'],
  'Nothing here yet': ['هنوز چیزی اینجا نیست', 'Burada henüz bir şey yok'],

  'Archived customers': ['مشتریان بایگانی‌شده', 'Arşivlenen müşteriler'],
  'Nobody is archived. Only archived customers can be erased.': [
    'کسی بایگانی نشده است. فقط مشتریان بایگانی‌شده را می‌توان پاک کرد.',
    'Arşivde kimse yok. Yalnızca arşivlenen müşteriler silinebilir.',
  ],
  Eligible: ['واجد شرایط', 'Uygun', 'for erasure'],
  'Not yet': ['هنوز نه', 'Henüz değil'],
  'Review identity erasure': ['بازبینی پاک‌سازی هویت', 'Kimlik silmeyi incele'],
  'This permanent operation erases the reviewed whole identity group and keeps declared protected evidence.': [
    'این کار همیشگی، کل گروه هویت بازبینی‌شده را پاک می‌کند و مدارک محافظت‌شدهٔ اعلام‌شده را نگه می‌دارد.',
    'Bu kalıcı işlem incelenen kimlik grubunun tamamını siler ve bildirilen korunan kanıtları saklar.',
  ],
  'Original profiles: {0}': ['پروفایل‌های اصلی: {0}', 'Asıl profiller: {0}'],
  'Contact methods: {0}': ['راه‌های تماس: {0}', 'İletişim yolları: {0}'],
  'A current legal hold prevents erasure.': [
    'نگهداری قانونی جلوی پاک‌سازی را گرفته است.',
    'Yürürlükteki yasal saklama silmeyi engelliyor.',
  ],
  'This exact policy and source are eligible for erasure.': [
    'این سیاست و این منبع اجازهٔ پاک‌سازی می‌دهد.',
    'Bu politika ve kaynak silmeye uygundur.',
  ],
  'Current retention or configuration does not permit erasure.': [
    'مدت نگهداری یا پیکربندی فعلی اجازهٔ پاک‌سازی نمی‌دهد.',
    'Geçerli saklama süresi veya yapılandırma silmeye izin vermiyor.',
  ],
  'Archive every original profile before review.': [
    'پیش از بازبینی همهٔ پروفایل‌های اصلی را بایگانی کنید.',
    'İncelemeden önce tüm asıl profilleri arşivleyin.',
  ],
  'I reviewed this permanent erasure and retained evidence': [
    'این پاک‌سازی همیشگی و مدارک باقی‌مانده را بازبینی کردم',
    'Bu kalıcı silmeyi ve kalan kanıtları inceledim',
  ],
  'Erase reviewed identity': ['پاک‌سازی هویت بازبینی‌شده', 'İncelenen kimliği sil'],

  'Erasure journal': ['دفتر پاک‌سازی', 'Silme günlüğü'],
  'Export it after each erasure, and keep it apart from your backups. Apply it again after a restore.': [
    'پس از هر پاک‌سازی آن را خروجی بگیرید و جدا از نسخه‌های پشتیبان نگه دارید. پس از بازیابی دوباره اعمالش کنید.',
    'Her silmeden sonra dışa aktarın ve yedeklerinizden ayrı tutun. Geri yüklemeden sonra yeniden uygulayın.',
  ],
  'The server keeps no head of this journal, so nothing can be applied again: ERASURE_ANCHORS is not set.': [
    'سرور آخرین وضعیت این دفتر را نگه نمی‌دارد و چیزی دوباره اعمال نمی‌شود: ERASURE_ANCHORS تنظیم نشده است.',
    'Sunucu bu günlüğün son kaydını saklamıyor, bu yüzden hiçbir şey yeniden uygulanamaz: ERASURE_ANCHORS ayarlanmamış.',
  ],
  'This database is older than the journal: erased customers may be back. Apply the journal again.': [
    'این پایگاه داده از دفتر قدیمی‌تر است و شاید مشتریان پاک‌شده برگشته باشند. دفتر را دوباره اعمال کنید.',
    'Bu veritabanı günlükten eski: silinen müşteriler geri gelmiş olabilir. Günlüğü yeniden uygulayın.',
  ],
  'Export journal': ['خروجی دفتر', 'Günlüğü dışa aktar'],
  'Export next page': ['خروجی صفحهٔ بعد', 'Sonraki sayfayı dışa aktar'],
  'Reapply journal': ['اعمال دوبارهٔ دفتر', 'Günlüğü yeniden uygula'],
  'Reapply retained erasure journal': [
    'اعمال دوبارهٔ دفتر پاک‌سازی نگهداری‌شده',
    'Saklanan silme günlüğünü yeniden uygula',
  ],
  'An operator must configure the independently retained latest journal anchor first. Apply every original page in order.':
    [
      'گردانندهٔ سرور باید نخست آخرین نشان دفتر را که جداگانه نگه داشته شده تنظیم کند. همهٔ صفحه‌های اصلی را به ترتیب اعمال کنید.',
      'Önce sunucuyu işleten kişi, ayrı saklanan en son günlük kaydını ayarlamalıdır. Tüm asıl sayfaları sırayla uygulayın.',
    ],
  'Signed original journal page': ['صفحهٔ اصلی امضاشدهٔ دفتر', 'İmzalı asıl günlük sayfası'],
  'Select a valid bounded signed journal page.': [
    'صفحه‌ای معتبر، امضاشده و در اندازهٔ مجاز از دفتر انتخاب کنید.',
    'Geçerli, sınırlı boyutta ve imzalı bir günlük sayfası seçin.',
  ],
  'Review restore reapplication': ['بازبینی اعمال دوباره پس از بازیابی', 'Geri yükleme uygulamasını incele'],
  'Reapplies through original sequence: {0}': [
    'تا شمارهٔ اصلی {0} دوباره اعمال می‌شود',
    'Şu asıl sıraya kadar uygular: {0}',
  ],
  'This is the final page of the configured retained checkpoint.': [
    'این آخرین صفحهٔ وضعیت نگهداری‌شدهٔ تنظیم‌شده است.',
    'Bu, ayarlanan saklanmış noktanın son sayfasıdır.',
  ],
  'More original pages are required after this page.': [
    'پس از این صفحه، صفحه‌های اصلی بیشتری لازم است.',
    'Bu sayfadan sonra başka asıl sayfalar gerekir.',
  ],
  'I reviewed this original signed restore page': [
    'این صفحهٔ اصلی امضاشدهٔ بازیابی را بازبینی کردم',
    'Bu asıl imzalı geri yükleme sayfasını inceledim',
  ],
  'Reapply reviewed erasures': ['اعمال دوبارهٔ پاک‌سازی‌های بازبینی‌شده', 'İncelenen silmeleri yeniden uygula'],
})
