import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Paid online, not booked yet': ['آنلاین پرداخت شده و هنوز ثبت نشده', 'Çevrim içi ödendi, henüz işlenmedi'],
  'Invoiced beyond what the customer agrees to now: {0}, without taxes. Accounting has to lower an invoice or write a credit note.':
    [
      'بیش از آنچه مشتری اکنون پذیرفته فاکتور شده است: {0}، بدون مالیات. حسابداری باید یکی از فاکتورها را کم کند یا اعتبار برگشتی صادر کند.',
      'Müşterinin şu an kabul ettiğinin üzerinde faturalanan: {0}, vergisiz. Muhasebe bir faturayı düşürmeli veya iade faturası kesmeli.',
    ],
  'Invoiced too much: {0}, without taxes': [
    'بیش از اندازه فاکتور شده: {0}، بدون مالیات',
    'Fazla faturalanan: {0}, vergisiz',
  ],
  'More was invoiced than the customer agrees to now. Accounting has to correct that.': [
    'بیش از آنچه مشتری اکنون پذیرفته فاکتور شده است. حسابداری باید آن را اصلاح کند.',
    'Müşterinin şu an kabul ettiğinden fazlası faturalandı. Muhasebe bunu düzeltmeli.',
  ],
  'There is no connection into which you may bring files.': [
    'اتصالی نیست که اجازهٔ وارد کردن فایل در آن را داشته باشید.',
    'Dosya aktarabileceğiniz bir bağlantı yok.',
  ],
  'There is no accounting connection that you may read.': [
    'اتصال حسابداری‌ای نیست که اجازهٔ خواندنش را داشته باشید.',
    'Okuyabileceğiniz bir muhasebe bağlantısı yok.',
  ],
  'Whoever configures the CRM can connect one, and say what your team may do with it.': [
    'کسی که CRM را پیکربندی می‌کند می‌تواند اتصالی بسازد و بگوید تیم شما چه کاری با آن می‌تواند بکند.',
    'CRM’i yapılandıran kişi bir bağlantı kurabilir ve ekibinizin onunla ne yapabileceğini belirleyebilir.',
  ],
  'Version of the quotation': ['نسخهٔ پیش‌فاکتور', 'Teklif sürümü'],
  'Version {0}': ['نسخهٔ {0}', '{0}. sürüm'],
  Optional: ['اختیاری', 'İsteğe bağlı'],
  // What the codes of accounting are called.
  'Customer profile': ['نمایهٔ مشتری', 'Müşteri profili'],
  'Choose whose account it is': ['انتخاب کنید حساب از آنِ کیست', 'Hesabın kime ait olduğunu seçin'],
  'Customer account': ['حساب مشتری', 'Müşteri hesabı'],
  'Invoice reference': ['مرجع فاکتور', 'Fatura referansı'],
  'Payment reference': ['مرجع پرداخت', 'Ödeme referansı'],
  'Credit-note reference': ['مرجع برگشت از فروش', 'İade faturası referansı'],
  'Odoo 18 reviewed draft invoices': ['پیش‌نویس فاکتور بازبینی‌شده در Odoo 18', 'Odoo 18 denetlenmiş taslak faturalar'],
  'Reviewed file imports': ['ورود فایل بازبینی‌شده', 'Denetlenmiş dosya aktarımları'],
  'Authenticated system push': ['ارسال تأییدشدهٔ سامانه', 'Kimliği doğrulanmış sistem gönderimi'],
  'Create reviewed draft invoices': ['ساخت پیش‌نویس فاکتور بازبینی‌شده', 'Denetlenmiş taslak fatura oluşturma'],
  'Read financial references': ['خواندن مرجع‌های مالی', 'Mali referansları okuma'],
  'Associate customer and case references': [
    'ارتباط دادن مرجع‌ها به مشتری و پرونده',
    'Müşteri ve kayıt referanslarını ilişkilendirme',
  ],
  'Import or push observations': ['ورود یا ارسال مشاهده‌ها', 'Gözlemleri içe aktarma veya gönderme'],
  'Conflict; entire batch blocked': ['ناسازگار؛ همهٔ دسته متوقف است', 'Çakışma; tüm toplu iş durdu'],
  'New original reference': ['مرجع جدید', 'Yeni asıl referans'],
  'New original observation': ['مشاهدهٔ تازه', 'Yeni gözlem'],
  'Already observed; unchanged': ['پیش‌تر دیده‌شده؛ بی‌تغییر', 'Zaten gözlenmiş; değişmedi'],
  'Exact duplicate in this batch': ['تکراری در همین دسته', 'Bu toplu işte aynen yinelenmiş'],
  'More than one source version': ['بیش از یک نسخهٔ منبع', 'Birden çok kaynak sürümü'],
  'An original version was reused with changed facts': [
    'نسخه‌ای قدیمی با مقدارهای دیگر',
    'Eski bir sürüm başka değerlerle yeniden kullanılmış',
  ],
  'The current original revision changed': ['بازنگری کنونی مرجع تغییر کرده است', 'Güncel asıl revizyon değişti'],
  Draft: ['پیش‌نویس', 'Taslak'],
  Posted: ['ثبت‌شده', 'Kaydedildi'],
  Paid: ['پرداخت‌شده', 'Ödendi'],
  Cancelled: ['لغوشده', 'İptal edildi'],
  'Reviewed import': ['ورود بازبینی‌شده', 'Denetlenmiş aktarım'],

  // A record of an accounting system.
  'Original status': ['وضعیت اصلی', 'Asıl durum'],
  'Observed total': ['جمع مشاهده‌شده', 'Gözlenen toplam'],
  'Observed paid amount': ['پرداختی مشاهده‌شده', 'Gözlenen ödenen tutar'],
  'Observed outstanding amount': ['ماندهٔ مشاهده‌شده', 'Gözlenen kalan tutar'],
  'Credit limit': ['سقف اعتبار', 'Kredi limiti'],
  'Issued on': ['تاریخ صدور', 'Düzenlenme tarihi'],
  'Due on': ['سررسید', 'Vade'],
  'Source as of': ['وضعیت منبع در', 'Kaynak tarihi'],
  'Observed in Ririda': ['مشاهده در ریریدا', 'Ririda’da gözlendi'],
  Origin: ['مبدأ', 'Kaynak', 'of what was said'],
  'Original observation history': ['تاریخچهٔ مشاهده‌های اصلی', 'Asıl gözlem geçmişi'],
  'These are immutable observations, not a live account balance.': [
    'این‌ها مشاهده‌هایی تغییرناپذیرند، نه ماندهٔ زندهٔ حساب.',
    'Bunlar değişmez gözlemlerdir, canlı hesap bakiyesi değil.',
  ],
  'Observation revision': ['بازنگری مشاهده', 'Gözlem revizyonu'],
  'Original input digest': ['چکیدهٔ ورودی اصلی', 'Asıl girdi özeti'],
  'More original observations': ['مشاهده‌های بیشتر', 'Daha fazla gözlem'],
  Invoice: ['فاکتور', 'Fatura'],
  Total: ['مجموع', 'Toplam'],
  Outstanding: ['مانده', 'Kalan'],

  // The section.
  'Connect reviewed original accounts, invoices and payment observations to existing customers and private cases.': [
    'حساب‌ها، فاکتورها و پرداخت‌های بازبینی‌شده را به مشتریان و پرونده‌های خصوصی موجود پیوند دهید.',
    'Denetlenmiş hesap, fatura ve ödeme gözlemlerini mevcut müşterilere ve özel kayıtlara bağlayın.',
  ],
  'Accounting workspace': ['بخش حسابداری', 'Muhasebe alanı'],
  'Original references': ['مرجع‌های اصلی', 'Asıl referanslar'],
  'Customer accounts': ['حساب مشتریان', 'Müşteri hesapları'],
  'Reviewed imports': ['ورودهای بازبینی‌شده', 'Denetlenmiş aktarımlar'],
  'Connection settings': ['تنظیم اتصال‌ها', 'Bağlantı ayarları'],
  'Accounting connection': ['اتصال حسابداری', 'Muhasebe bağlantısı'],
  'Choose a permitted connection': ['یک اتصال مجاز انتخاب کنید', 'İzin verilen bir bağlantı seçin'],
  'Choose an accounting connection to read its original references.': [
    'برای دیدن مرجع‌های اصلی، یک اتصال حسابداری انتخاب کنید.',
    'Asıl referanslarını okumak için bir muhasebe bağlantısı seçin.',
  ],
  'Choose an accounting connection to bring a file in.': [
    'برای ورود فایل، یک اتصال حسابداری انتخاب کنید.',
    'Dosya aktarmak için bir muhasebe bağlantısı seçin.',
  ],
  'Status and exact amounts are source observations. Review currency, amount unit and times before using them.': [
    'وضعیت و مبلغ‌ها مشاهده‌های منبع‌اند. پیش از استفاده، ارز، واحد مبلغ و زمان‌ها را بررسی کنید.',
    'Durum ve tutarlar kaynak gözlemleridir. Kullanmadan önce para birimini, tutar birimini ve zamanları denetleyin.',
  ],
  'Find original reference': ['یافتن مرجع اصلی', 'Asıl referans bul'],
  'Reference type': ['نوع مرجع', 'Referans türü'],
  'All permitted types': ['همهٔ نوع‌های مجاز', 'İzin verilen tüm türler'],
  'All permitted source scopes': ['همهٔ محدوده‌های مجاز منبع', 'İzin verilen tüm kaynak kapsamları'],
  'No accessible original accounting account is associated.': [
    'هیچ حساب اصلی حسابداری در دسترسی مرتبط نیست.',
    'Erişilebilen ilişkili asıl muhasebe hesabı yok.',
  ],
  'These associations belong to this original profile. A merged identity does not substitute another profile’s account.':
    [
      'هر ارتباط از آنِ یک پروندهٔ اصلی است. هویت ادغام‌شده حساب پروندهٔ دیگری را جایگزین نمی‌کند.',
      'Bu ilişkiler bu asıl profile aittir. Birleştirilmiş kimlik başka bir profilin hesabının yerine geçmez.',
    ],
  'No currently accessible original references match.': [
    'مرجع اصلی در دسترسی با این مشخصات نیست.',
    'Şu anda erişilebilen uygun asıl referans yok.',
  ],
  'They come in from a file under “Reviewed imports”, or from the system itself.': [
    'آن‌ها از فایلی در «ورودهای بازبینی‌شده» یا از خود سامانه می‌آیند.',
    '“Denetlenmiş aktarımlar” altındaki bir dosyadan ya da sistemin kendisinden gelirler.',
  ],
  'Find an existing customer': ['یافتن مشتری موجود', 'Mevcut bir müşteri bul'],
  'Open the customer, then choose the original profile to review its accounting account.': [
    'مشتری را باز کنید، سپس پروندهٔ اصلی را برای بازبینی حساب حسابداری‌اش انتخاب کنید.',
    'Müşteriyi açın, ardından muhasebe hesabını denetlemek için asıl profili seçin.',
  ],
  'No accessible existing customers match.': ['مشتری در دسترسی با این مشخصات نیست.', 'Erişilebilen uygun müşteri yok.'],
  'More existing customers': ['مشتریان بیشتر', 'Daha fazla müşteri'],

  // Connections.
  'Accounting connections': ['اتصال‌های حسابداری', 'Muhasebe bağlantıları'],
  'New accounting connection': ['اتصال حسابداری جدید', 'Yeni muhasebe bağlantısı'],
  'Edit accounting connection': ['ویرایش اتصال حسابداری', 'Muhasebe bağlantısını düzenle'],
  'Find accounting connection': ['یافتن اتصال حسابداری', 'Muhasebe bağlantısı bul'],
  'No accessible accounting connections match.': [
    'اتصال حسابداری در دسترسی با این مشخصات نیست.',
    'Erişilebilen uygun muhasebe bağlantısı yok.',
  ],
  'Connect the books of a company: from files, by a push of the program, or at Odoo.': [
    'دفترهای یک شرکت را وصل کنید: از فایل، با ارسال خود برنامه، یا در Odoo.',
    'Bir şirketin defterlerini bağlayın: dosyalardan, programın gönderimiyle ya da Odoo’da.',
  ],
  'Deactivated; authorized history remains readable': [
    'غیرفعال؛ تاریخچهٔ مجاز همچنان خواندنی است',
    'Devre dışı; yetkili geçmiş okunabilir kalır',
  ],
  'Available for reviewed observations': ['آمادهٔ مشاهده‌های بازبینی‌شده', 'Denetlenmiş gözlemlere açık'],
  'View original references': ['دیدن مرجع‌های اصلی', 'Asıl referansları gör'],
  'Manage financial access': ['مدیریت دسترسی مالی', 'Mali erişimi yönet'],
  'Edit connection name': ['ویرایش نام اتصال', 'Bağlantı adını düzenle'],
  'Review mode or deactivation': ['بازبینی حالت یا غیرفعال‌سازی', 'Modu veya devre dışı bırakmayı denetle'],
  'Connect one original system and legal namespace. This creates no invoice, payment or customer.': [
    'یک سامانهٔ اصلی و یک شرکت را وصل کنید. این کار فاکتور، پرداخت یا مشتری نمی‌سازد.',
    'Bir asıl sistemi ve tüzel kişiliği bağlayın. Bu işlem fatura, ödeme veya müşteri oluşturmaz.',
  ],
  'Connection name': ['نام اتصال', 'Bağlantı adı'],
  'Connection mode': ['حالت اتصال', 'Bağlantı modu'],
  'Original accounting system or instance': ['سامانه یا نمونهٔ اصلی حسابداری', 'Asıl muhasebe sistemi veya örneği'],
  'What people call the program, such as “Books 2026”.': [
    'نامی که برنامه را به آن می‌شناسند، مانند «دفتر ۱۴۰۵».',
    'Programın bilinen adı, örneğin “Defter 2026”.',
  ],
  'Original legal entity namespace': ['شرکت در سامانهٔ اصلی', 'Asıl tüzel kişilik alanı'],
  'The company whose books these are: some programs keep several.': [
    'شرکتی که این دفترها از آنِ اوست: برخی برنامه‌ها چند شرکت دارند.',
    'Bu defterlerin ait olduğu şirket: bazı programlar birkaç şirket tutar.',
  ],
  'Assigned team': ['تیم مسئول', 'Atanan ekip'],
  'No assigned team': ['بدون تیم مسئول', 'Atanan ekip yok'],
  'It reads all that comes in from there. You can let in others later.': [
    'این تیم همهٔ آنچه از آنجا می‌آید را می‌خواند. بعداً می‌توانید به دیگران هم دسترسی دهید.',
    'Oradan gelen her şeyi okur. Başkalarını daha sonra ekleyebilirsiniz.',
  ],
  'Review connection mode and availability': [
    'بازبینی حالت و در دسترس بودن اتصال',
    'Bağlantı modunu ve durumunu denetle',
  ],
  'Mode and availability changes keep the same original reference store. Associations require renewed review after a source lifetime change.':
    [
      'تغییر حالت و دسترسی، مرجع‌های اصلی را نگه می‌دارد. پس از شروع دوبارهٔ منبع، ارتباط‌ها باید دوباره بازبینی شوند.',
      'Mod ve durum değişiklikleri asıl referansları korur. Kaynak yeniden başladığında ilişkiler yeniden denetlenmelidir.',
    ],
  'Review complete connection change': ['بازبینی کامل تغییر اتصال', 'Bağlantı değişikliğini tümüyle denetle'],
  'This changes local connection policy only. No invoice or provider operation is submitted.': [
    'این فقط سیاست محلی اتصال را تغییر می‌دهد. هیچ فاکتور یا عملیاتی ارسال نمی‌شود.',
    'Bu yalnızca yerel bağlantı kuralını değiştirir. Fatura veya sağlayıcı işlemi gönderilmez.',
  ],
  'Accounts of customers that stay readable: {0}': [
    'حساب مشتریانی که خواندنی می‌مانند: {0}',
    'Okunabilir kalan müşteri hesapları: {0}',
  ],
  'Deactivate new imports and associations; retain readable history': [
    'غیرفعال کردن ورود و ارتباط تازه؛ تاریخچه خواندنی می‌ماند',
    'Yeni aktarım ve ilişkileri kapat; geçmiş okunabilir kalsın',
  ],
  'Whoever configures the CRM may do all of this with “{0}”. Teams may do what you tick.': [
    'هر که مدیریت مشتریان را پیکربندی می‌کند همهٔ این کارها را با «{0}» می‌تواند انجام دهد. تیم‌ها آنچه را تیک بزنید می‌توانند.',
    'CRM’i yapılandıranlar “{0}” ile bunların hepsini yapabilir. Ekipler işaretlediklerinizi yapabilir.',
  ],
  'Save access': ['ذخیرهٔ دسترسی', 'Erişimi kaydet'],
  'There are no teams yet. Make one under “Teams” first.': [
    'هنوز تیمی نیست. نخست در «تیم‌ها» یکی بسازید.',
    'Henüz ekip yok. Önce “Ekipler” altında bir tane oluşturun.',
  ],

  // Whose accounts and invoices these are.
  'Save reviewed change': ['ذخیرهٔ تغییر بازبینی‌شده', 'Denetlenen değişikliği kaydet'],
  'I reviewed this complete original source and exact association or change.': [
    'این منبع اصلی کامل و همین ارتباط یا تغییر را بازبینی کردم.',
    'Bu asıl kaynağın tamamını ve tam olarak bu ilişkiyi veya değişikliği denetledim.',
  ],
  'Original accounting accounts': ['حساب‌های اصلی حسابداری', 'Asıl muhasebe hesapları'],
  'Bind exact original accounting account': ['ارتباط دادن حساب اصلی حسابداری', 'Asıl muhasebe hesabını bağla'],
  'Review unchanged original account': ['بازبینی حساب اصلی بی‌تغییر', 'Değişmeyen asıl hesabı denetle'],
  'This says whose account it is. It does not change the accounting system.': [
    'این می‌گوید حساب از آنِ کیست. سامانهٔ حسابداری تغییر نمی‌کند.',
    'Bu, hesabın kime ait olduğunu söyler. Muhasebe sistemini değiştirmez.',
  ],
  'Review this account': ['بازبینی این حساب', 'Bu hesabı denetle'],
  'There is no connection whose accounts you may bind.': [
    'اتصالی نیست که بتوانید حساب‌هایش را ارتباط دهید.',
    'Hesaplarını bağlayabileceğiniz bir bağlantı yok.',
  ],
  Owes: ['بدهکار است', 'Borcu'],
  'As the account says. Its invoices are not known yet.': [
    'به گفتهٔ خود حساب؛ فاکتورهایش هنوز شناخته نیست.',
    'Hesabın kendisine göre; faturaları henüz bilinmiyor.',
  ],
  'Open invoices: {0}': ['فاکتورهای باز: {0}', 'Açık faturalar: {0}'],
  'Overdue: {0}': ['عقب‌افتاده: {0}', 'Gecikmiş: {0}'],
  'Without a known balance: {0}': ['بدون ماندهٔ معلوم: {0}', 'Bakiyesi bilinmeyen: {0}'],
  'Nothing is owed, as far as the books say.': ['بر پایهٔ دفترها بدهی‌ای نیست.', 'Defterlere göre borç yok.'],
  'More invoices': ['فاکتورهای بیشتر', 'Daha fazla fatura'],
  'Retired original association': ['ارتباط اصلی غیرفعال', 'Kaldırılmış asıl ilişki'],
  'Original source changed; review required': [
    'منبع اصلی تغییر کرده است؛ بازبینی لازم است',
    'Asıl kaynak değişti; denetim gerekli',
  ],
  'Reviewed original association': ['ارتباط اصلی بازبینی‌شده', 'Denetlenmiş asıl ilişki'],
  'Review restore': ['بازبینی بازگرداندن', 'Geri getirmeyi denetle'],
  'Review retirement': ['بازبینی پایان دادن', 'Sonlandırmayı incele'],
  'Review association': ['بازبینی ارتباط', 'İlişkiyi denetle'],
  'Retire original finance association': ['غیرفعال کردن ارتباط مالی اصلی', 'Asıl mali ilişkiyi kaldır'],
  'Restore original finance association': ['بازگرداندن ارتباط مالی اصلی', 'Asıl mali ilişkiyi geri getir'],
  'Review the unchanged original association. This does not change the source invoice or payment.': [
    'ارتباط اصلی بی‌تغییر را بازبینی کنید. فاکتور یا پرداخت منبع تغییر نمی‌کند.',
    'Değişmeyen asıl ilişkiyi denetleyin. Kaynak fatura veya ödeme değişmez.',
  ],
  'Review original lifecycle change': ['بازبینی این تغییر', 'Bu değişikliği denetle'],

  // On a deal, ticket or quotation.
  'Private case finance references': ['مرجع‌های مالی خصوصی پرونده', 'Özel kaydın mali referansları'],
  'Associate original finance reference': ['ارتباط دادن مرجع مالی اصلی', 'Asıl mali referansı ilişkilendir'],
  'Source status and amounts do not change the case, customer acceptance or issued quotation.': [
    'وضعیت و مبلغ منبع، پرونده، پذیرش مشتری یا پیش‌فاکتور صادرشده را تغییر نمی‌دهد.',
    'Kaynağın durumu ve tutarları kaydı, müşteri kabulünü veya kesinleşen teklifi değiştirmez.',
  ],
  'Review this reference': ['بازبینی این مرجع', 'Bu referansı denetle'],
  'Invoice or payment': ['فاکتور یا پرداخت', 'Fatura veya ödeme'],
  'Open the customer': ['باز کردن مشتری', 'Müşteriyi aç'],
  'First say on the page of the customer which account is theirs.': [
    'نخست در صفحهٔ مشتری بگویید کدام حساب از آنِ اوست.',
    'Önce müşterinin sayfasında hangi hesabın ona ait olduğunu belirtin.',
  ],
  'Retired original link': ['ارتباط اصلی غیرفعال', 'Kaldırılmış asıl bağlantı'],
  'Original source changed; association review required': [
    'منبع اصلی تغییر کرده است؛ بررسی ارتباط لازم است',
    'Asıl kaynak değişti; ilişki denetimi gerekli',
  ],
  'Reviewed original case link': ['ارتباط اصلی بررسی‌شده پرونده', 'Denetlenmiş asıl kayıt bağlantısı'],
  'Associated with the original quotation version selected during review.': [
    'به نسخهٔ اصلی پیش‌فاکتور که هنگام بازبینی انتخاب شد مرتبط است.',
    'Denetim sırasında seçilen asıl teklif sürümüyle ilişkili.',
  ],

  // Files that come in.
  'File of the accounting program': ['فایل برنامهٔ حسابداری', 'Muhasebe programının dosyası'],
  'This file can not be read as it is. It has to be CSV with a first row of names, or JSON, in UTF-8.': [
    'این فایل به این شکل خوانده نمی‌شود. باید CSV با ردیف نام‌ها در آغاز، یا JSON، با UTF-8 باشد.',
    'Bu dosya bu haliyle okunamıyor. İlk satırı adlardan oluşan CSV ya da JSON olmalı, UTF-8 ile.',
  ],
  'Bring in what your accounting program knows': [
    'آنچه برنامهٔ حسابداری می‌داند را وارد کنید',
    'Muhasebe programınızın bildiklerini getirin',
  ],
  'Choose a CSV or JSON file with accounts, invoices or payments. Nothing is stored before you have reviewed it.': [
    'یک فایل CSV یا JSON با حساب‌ها، فاکتورها یا پرداخت‌ها انتخاب کنید. تا بازبینی نکنید چیزی ذخیره نمی‌شود.',
    'Hesap, fatura veya ödeme içeren bir CSV ya da JSON dosyası seçin. Siz denetlemeden hiçbir şey kaydedilmez.',
  ],
  'Choose a file': ['انتخاب فایل', 'Dosya seç'],
  'Choose another file': ['انتخاب فایل دیگر', 'Başka dosya seç'],
  'Choose a corrected file': ['انتخاب فایل اصلاح‌شده', 'Düzeltilmiş dosya seç'],
  'Source scope': ['محدودهٔ منبع', 'Kaynak kapsamı'],
  'What of the books it is, such as a branch or a year. You find the references by it.': [
    'کدام بخش از دفترهاست، مانند یک شعبه یا سال. مرجع‌ها را با آن می‌یابید.',
    'Defterlerin hangi kısmı olduğu, örneğin bir şube veya yıl. Referansları bununla bulursunuz.',
  ],
  'Conflicts hold back the whole file. Nothing was stored.': [
    'ناسازگاری‌ها همهٔ فایل را نگه می‌دارند. چیزی ذخیره نشد.',
    'Çakışmalar dosyanın tamamını durduruyor. Hiçbir şey kaydedilmedi.',
  ],
  'All of this is known already. There is nothing to store.': [
    'همهٔ این‌ها از پیش معلوم است. چیزی برای ذخیره نیست.',
    'Bunların hepsi zaten biliniyor. Kaydedilecek bir şey yok.',
  ],
  'Import rows: {0}': ['ورود ردیف‌ها: {0}', 'Satırları aktar: {0}'],
  'Review this file': ['بازبینی این فایل', 'Bu dosyayı denetle'],
  'Authenticated accounting system push': [
    'ارسال تأییدشدهٔ سامانهٔ حسابداری',
    'Kimliği doğrulanmış muhasebe sistemi gönderimi',
  ],
  'Your existing system can submit original JSON observations using a Workspace API key with explicit accounting ingest scope and current source access. Reviewed manual imports retain their own import origin.':
    [
      'سامانهٔ شما می‌تواند مشاهده‌های JSON را با کلید API ورکاسپیس، محدودهٔ ورود حسابداری و دسترسی کنونی به منبع بفرستد. ورودهای دستی بازبینی‌شده مبدأ خود را نگه می‌دارند.',
      'Mevcut sisteminiz, muhasebe alım kapsamı ve güncel kaynak erişimi olan bir çalışma alanı API anahtarıyla JSON gözlemleri gönderebilir. Denetlenmiş elle aktarımlar kendi kaynaklarını korur.',
    ],
  'An authorized workspace administrator manages these keys in Workspace settings → Security.': [
    'مدیر مجاز ورکاسپیس این کلیدها را در تنظیمات ورکاسپیس ← امنیت مدیریت می‌کند.',
    'Yetkili bir çalışma alanı yöneticisi bu anahtarları Çalışma alanı ayarları → Güvenlik bölümünde yönetir.',
  ],
  'This is an authenticated import interface. No named provider, invoice creation or payment action is configured.': [
    'این فقط راه ورود تأییدشده است. هیچ ارائه‌دهنده، ساخت فاکتور یا پرداختی تنظیم نشده است.',
    'Bu, kimliği doğrulanmış bir aktarım arabirimidir. Adlı bir sağlayıcı, fatura oluşturma veya ödeme işlemi yapılandırılmamıştır.',
  ],
  Columns: ['ستون‌ها', 'Sütunlar'],
  'Still to choose: {0}': ['هنوز انتخاب نشده: {0}', 'Seçilmesi gereken: {0}'],
  'Not in the file': ['در فایل نیست', 'Dosyada yok'],
  'Kind of record': ['نوع رکورد', 'Kayıt türü'],
  'ID in the accounting system': ['شناسهٔ اصلی', 'Muhasebe sistemindeki kimlik'],
  'Generation of the source': ['نسل منبع', 'Kaynağın nesli'],
  'Version of the record': ['نسخهٔ رکورد', 'Kaydın sürümü'],
  'Observations known so far': ['مشاهده‌های معلوم تاکنون', 'Şimdiye dek bilinen gözlemler'],
  Number: ['شماره', 'Numara', 'of an invoice'],
  'Name or title': ['نام یا عنوان', 'Ad veya başlık'],
  'Unit of the amounts': ['واحد مبلغ‌ها', 'Tutarların birimi'],
  'ID of the customer account': ['شناسهٔ حساب مشتری', 'Müşteri hesabının kimliği'],
  'ID of the paid invoice': ['شناسهٔ فاکتور پرداخت‌شده', 'Ödenen faturanın kimliği'],
  Stored: ['ذخیره‌شده', 'Kayıtlı'],
  'Other rows: {0}': ['ردیف‌های دیگر: {0}', 'Diğer satırlar: {0}'],
  'Invoices with a status of their own: {0}. What is left of them counts as owed, but for no sales target.': [
    'فاکتورهایی با وضعیت ویژهٔ خود: {0}. ماندهٔ آن‌ها بدهی شمرده می‌شود، اما در هدف فروش به حساب نمی‌آید.',
    'Kendine özgü durumu olan faturalar: {0}. Kalan tutarları borç sayılır, ancak satış hedefine katılmaz.',
  ],

  // Odoo.
  'Connect Odoo invoicing': ['اتصال فاکتور Odoo', 'Odoo faturalamayı bağla'],
  'Verify provider credentials': ['بررسی اطلاعات ورود', 'Sağlayıcı bilgilerini doğrula'],
  'Select an approved server profile. A successful check enables reviewed draft invoices for this legal company.': [
    'یک نمایهٔ تأییدشدهٔ سرور انتخاب کنید. بررسی موفق، پیش‌نویس فاکتور را برای این شرکت فعال می‌کند.',
    'Onaylı bir sunucu profili seçin. Başarılı denetim, bu şirket için taslak faturaları etkinleştirir.',
  ],
  'Verify and save connection': ['بررسی و ذخیرهٔ اتصال', 'Doğrula ve bağlantıyı kaydet'],
  'No permitted Odoo profile is configured for this workspace. Add the company profile in the backend runtime configuration.':
    [
      'برای این ورکاسپیس نمایهٔ Odoo تنظیم نشده است. نمایهٔ شرکت را در تنظیمات سرور اضافه کنید.',
      'Bu çalışma alanı için Odoo profili yapılandırılmamış. Şirket profilini sunucu yapılandırmasına ekleyin.',
    ],
  'Approved legal company': ['شرکت تأییدشده', 'Onaylı şirket'],
  'Odoo login': ['نام کاربری Odoo', 'Odoo kullanıcı adı'],
  'Odoo API key': ['کلید API در Odoo', 'Odoo API anahtarı'],
  'Enable reviewed draft invoice creation for this company': [
    'فعال کردن ساخت پیش‌نویس فاکتور برای این شرکت',
    'Bu şirket için taslak fatura oluşturmayı etkinleştir',
  ],
  'Replacing credentials invalidates the prior source generation. Existing customer bindings must be reviewed again.': [
    'با تعویض اطلاعات ورود، نسل پیشین منبع باطل می‌شود. ارتباط مشتریان باید دوباره بازبینی شود.',
    'Bilgileri değiştirmek önceki kaynak neslini geçersiz kılar. Müşteri ilişkileri yeniden denetlenmelidir.',
  ],
  'No real company at Odoo has been tried with Ririda yet: begin with one draft.': [
    'ریریدا هنوز با هیچ شرکت واقعی در Odoo آزموده نشده است: با یک پیش‌نویس آغاز کنید.',
    'Ririda henüz Odoo’daki gerçek bir şirketle denenmedi: tek bir taslakla başlayın.',
  ],
  'Find a customer at Odoo': ['یافتن مشتری در Odoo', 'Odoo’da müşteri bul'],
  'Odoo knows no such customer.': ['Odoo چنین مشتری‌ای نمی‌شناسد.', 'Odoo böyle bir müşteri tanımıyor.'],
  'Odoo does not let us in any more. Enter the credentials again.': [
    'Odoo دیگر اجازهٔ ورود نمی‌دهد. اطلاعات ورود را دوباره وارد کنید.',
    'Odoo artık girişe izin vermiyor. Bilgileri yeniden girin.',
  ],

  // Beside how it stands with a customer.
  'Declared source import': ['ورود منبع اعلام‌شده', 'Beyan edilen kaynak aktarımı'],
  'Authenticated bridge': ['پل تأییدشده', 'Kimliği doğrulanmış köprü'],
  'Qualified provider': ['ارائه‌دهندهٔ تأییدشده', 'Onaylı sağlayıcı'],
  'Payment status has not been assessed. Commercial references keep their original accounting authority.': [
    'وضعیت پرداخت ارزیابی نشده است. مراجع تجاری تابع دسترسی اصلی حسابداری هستند.',
    'Ödeme durumu değerlendirilmedi. Ticari referanslar asıl muhasebe yetkisini korur.',
  ],
})
