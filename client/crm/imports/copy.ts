import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Code: ['کد', 'Kod'],
  Price: ['قیمت', 'Fiyat'],
  Unit: ['واحد', 'Birim'],
  '“{0}” stays out where a person is named. Companies, and who works there, come in as files of their own.': [
    '«{0}» در ردیف‌هایی که نام شخصی دارند وارد نمی‌شود. شرکت‌ها و کارکنانشان با فایل‌های جدا وارد می‌شوند.',
    '“{0}” kişi adı olan satırlarda alınmaz. Şirketler ve çalışanları ayrı dosyalarla alınır.',
  ],
  'These columns stay out: {0}': ['این ستون‌ها وارد نمی‌شوند: {0}', 'Bu sütunlar alınmaz: {0}'],
  'Prices are in': ['قیمت‌ها به این پول است', 'Fiyatların para birimi'],
  'In which all of them are sold, such as piece or hour': [
    'واحد فروش همهٔ آن‌ها، مثل عدد یا ساعت',
    'Hepsinin satıldığı birim, örneğin adet veya saat',
  ],
  'From a phone book': ['از یک دفتر تلفن', 'Bir telefon rehberinden'],
  'The phone book was not read.': ['دفتر تلفن خوانده نشد.', 'Telefon rehberi okunamadı.'],
  'Everybody who may see this customer reads the summary, and whoever may import also the details.': [
    'خلاصه را هر کسی می‌خواند که این مشتری را می‌بیند، و جزئیات را فقط کسانی که اجازهٔ ورود داده دارند.',
    'Özeti bu müşteriyi görebilen herkes, ayrıntıları ise yalnızca içe aktarabilenler okur.',
  ],
  'Without the deal “{0}”': ['بدون فرصت فروش «{0}»', '“{0}” fırsatı olmadan'],
  // A file
  'Products are imported by those who manage the CRM.': [
    'محصولات را کسانی وارد می‌کنند که مدیریت مشتریان را اداره می‌کنند.',
    'Ürünleri CRM’i yönetenler içe aktarır.',
  ],
  'None of the first phone numbers fits this country.': [
    'هیچ‌یک از نخستین شماره‌های تلفن با این کشور نمی‌خواند.',
    'İlk telefon numaralarının hiçbiri bu ülkeye uymuyor.',
  ],
  'Customer imports': ['ورود مشتریان', 'Müşteri içe aktarma'],
  'Import from a file': ['ورود از فایل', 'Dosyadan içe aktar'],
  'Choose a file': ['انتخاب فایل', 'Dosya seç'],
  'Choose another file': ['انتخاب فایل دیگر', 'Başka dosya seç'],
  'File to import': ['فایل برای درون‌ریزی', 'İçe aktarılacak dosya'],
  'Bring your customers along': ['مشتریانتان را بیاورید', 'Müşterilerinizi getirin'],
  'Choose a table from Excel or another program: CSV, TSV or XLSX. Nothing becomes a customer before you have reviewed it.':
    [
      'جدولی از اکسل یا برنامه‌ای دیگر انتخاب کنید: CSV، TSV یا XLSX. تا بازبینی نکنید، چیزی مشتری نمی‌شود.',
      'Excel’den ya da başka bir programdan bir tablo seçin: CSV, TSV veya XLSX. Siz incelemeden hiçbir satır müşteri olmaz.',
    ],
  'Download a template': ['دریافت قالب', 'Şablon indir'],
  'The template was not saved.': ['قالب ذخیره نشد.', 'Şablon kaydedilmedi.'],
  'Is being read': ['در حال خواندن', 'Okunuyor'],
  'Not read': ['خوانده نشد', 'Okunmadı'],
  Cancelled: ['لغوشده', 'İptal edildi'],
  'To review: {0}': ['برای بازبینی: {0}', 'İncelenecek: {0}'],
  'Decided: {0}': ['تصمیم‌گرفته: {0}', 'Karar verilen: {0}'],

  // Its columns
  Worksheet: ['کاربرگ', 'Sayfa'],
  'Choose a worksheet.': ['یک کاربرگ انتخاب کنید.', 'Bir sayfa seçin.'],
  'In the file': ['در فایل', 'Dosyada'],
  'Where the IDs come from': ['شناسه‌ها از کجا می‌آیند', 'Kimlikler nereden geliyor'],
  'By this name and its ID, each row is known again next time.': [
    'با این نام و شناسه‌اش، هر ردیف دفعهٔ بعد دوباره شناخته می‌شود.',
    'Bu ad ve kimliği sayesinde her satır bir dahaki sefere tanınır.',
  ],
  'Old CRM': ['سیستم قدیمی', 'Eski CRM'],
  'Each row is': ['هر ردیف یک', 'Her satır bir'],
  'Phone numbers without a country code are in': ['کشور شماره‌های بدون کد', 'Ülke kodu olmayan telefonların ülkesi'],
  'No country': ['هیچ کشور', 'Ülke yok'],
  'Reviewed mapping': ['نگاشت بازبینی‌شده', 'İncelenmiş eşleme'],
  'Repeatable migration mapping': ['نگاشت تکرارپذیر انتقال', 'Yinelenebilir taşıma eşlemesi'],
  'Original properties_json key': ['کلید اصلی در properties_json', 'properties_json içindeki özgün anahtar'],
  'Original source stage name': ['نام اصلی مرحله در منبع', 'Kaynaktaki özgün aşama adı'],
  'Edit this mapping': ['ویرایش این نگاشت', 'Bu eşlemeyi düzenle'],
  'New mapping': ['نگاشت جدید', 'Yeni eşleme'],
  'The same names as here': ['همان نام‌های اینجا', 'Buradakiyle aynı adlar'],
  Column: ['ستون', 'Sütun'],
  'Row {0}': ['ردیف {0}', 'Satır {0}'],
  'Not in the file': ['در فایل نیست', 'Dosyada yok'],
  'Map the product name, and its code or a stable source ID column.': [
    'ستون نام محصول و کد آن یا یک شناسهٔ پایدار منبع را مشخص کنید.',
    'Ürün adını ve kodunu ya da kalıcı bir kaynak kimliği sütununu eşleyin.',
  ],
  'Map the customer name and a stable source ID column.': [
    'ستون نام و ستونی با شناسهٔ ثابت منبع را مشخص کنید.',
    'Ad sütununu ve değişmeyen bir kaynak kimliği sütununu eşleyin.',
  ],
  'Choose the column with the stages of the deals.': [
    'ستون مرحلهٔ فرصت‌های فروش را مشخص کنید.',
    'Fırsatların aşamalarını içeren sütunu seçin.',
  ],
  'Excel stored this identifier as a number that may have lost digits.': [
    'اکسل این شناسه را به شکل عددی ذخیره کرده که شاید رقم کم داشته باشد.',
    'Excel bu kimliği basamak yitirmiş olabilecek bir sayı olarak saklamış.',
  ],
  'Convert formulas, dates, errors and formatted values to explicit text before importing this column.': [
    'پیش از ورود این ستون، فرمول‌ها، تاریخ‌ها، خطاها و مقدارهای قالب‌دار را به متن تبدیل کنید.',
    'Bu sütunu almadan önce formülleri, tarihleri, hataları ve biçimli değerleri düz metne çevirin.',
  ],
  'It stays out: your role does not let you change this field.': [
    'وارد نمی‌شود: نقش شما اجازهٔ تغییر این فیلد را نمی‌دهد.',
    'Dışarıda kalır: rolünüz bu alanı değiştirmenize izin vermiyor.',
  ],
  'More of these: {0}': ['موارد دیگر: {0}', 'Bunlardan daha: {0}'],
  'Cells stored as numbers: {0}': ['خانه‌های ذخیره‌شده به شکل عدد: {0}', 'Sayı olarak saklanan hücre: {0}'],
  'Hidden rows: {0}': ['ردیف‌های پنهان: {0}', 'Gizli satır: {0}'],
  'Hidden columns': ['ستون‌های پنهان', 'Gizli sütunlar'],
  'A hidden worksheet': ['کاربرگ پنهان', 'Gizli bir sayfa'],
  'I checked what a spreadsheet program may have changed or hidden: {0}': [
    'آنچه شاید برنامهٔ صفحه‌گسترده تغییر داده یا پنهان کرده باشد بررسی کردم: {0}',
    'Tablo programının değiştirmiş ya da gizlemiş olabileceklerini denetledim: {0}',
  ],
  'First say where the IDs come from: the name of a program or a list is enough.': [
    'نخست بگویید شناسه‌ها از کجا می‌آیند: نام یک برنامه یا فهرست کافی است.',
    'Önce kimliklerin nereden geldiğini yazın: bir programın ya da listenin adı yeter.',
  ],
  'Nothing is added before you have reviewed it.': [
    'تا بازبینی نکنید، چیزی افزوده نمی‌شود.',
    'Siz incelemeden hiçbir şey eklenmez.',
  ],
  'Review {0} rows': ['بازبینی {0} ردیف', '{0} satırı incele'],

  // Its rows
  'This import is gone, or not for you.': [
    'این ورود دیگر نیست یا برای شما نیست.',
    'Bu içe aktarma artık yok ya da size açık değil.',
  ],
  'The file is being read': ['فایل در حال خواندن است', 'Dosya okunuyor'],
  '{0} of {1} rows can be reviewed': ['{0} ردیف از {1} آمادهٔ بازبینی است', '{1} satırın {0} tanesi incelenebilir'],
  '{0} of {1} rows are accepted': ['{0} ردیف از {1} پذیرفته شد', '{1} satırın {0} tanesi kabul edildi'],
  'This import was cancelled. What was decided stays.': [
    'این ورود لغو شد. آنچه تصمیم گرفته شده می‌ماند.',
    'Bu içe aktarma iptal edildi. Karar verilenler kalır.',
  ],
  'Cancel import': ['لغو ورود', 'İçe aktarmayı iptal et'],
  'Cancel this import?': ['این ورود لغو شود؟', 'Bu içe aktarma iptal edilsin mi?'],
  'What was decided stays. All other rows go.': [
    'آنچه تصمیم گرفته شده می‌ماند. ردیف‌های دیگر حذف می‌شوند.',
    'Karar verilenler kalır. Diğer tüm satırlar gider.',
  ],
  'Go on': ['ادامه', 'Devam et'],
  Errors: ['خطا', 'Hata'],
  'Possible duplicates': ['احتمالاً تکراری', 'Olası yinelenen'],
  Decided: ['تصمیم‌گرفته', 'Karar verilen'],
  'Show all {0}': ['نمایش همهٔ {0}', '{0} öğenin tümünü göster'],
  'No name': ['بدون نام', 'Ad yok'],
  'Erased customer': ['مشتری پاک‌شده', 'Silinmiş müşteri'],
  'New company': ['شرکت جدید', 'Yeni şirket'],
  'New contact': ['مخاطب جدید', 'Yeni kişi'],
  'New product': ['محصول جدید', 'Yeni ürün'],
  'Rows with errors: {0}': ['ردیف‌های دارای خطا: {0}', 'Hatalı satır: {0}'],
  'Review source conflicts': ['بررسی تعارض‌های منبع', 'Kaynak çakışmalarını incele'],
  'Linked sources': ['منبع‌های متصل', 'Bağlı kaynaklar'],
  'Source history': ['تاریخچهٔ منبع', 'Kaynak geçmişi'],
  Relationship: ['ارتباط', 'İlişki'],
  'Known by its ID': ['با شناسه‌اش شناخته شد', 'Kimliğinden tanındı'],
  'Known by its name': ['با نامش شناخته شد', 'Adından tanındı'],
  'A deal “{0}” is there already': ['فرصت «{0}» از پیش هست', '“{0}” fırsatı zaten var'],
  'This customer has a deal of the same title with another amount, day or stage. Link the row if this is one more. If it is the same, skip the row and change the deal itself.':
    [
      'این مشتری فرصتی با همین عنوان ولی مبلغ، تاریخ یا مرحله‌ای دیگر دارد. اگر این فرصت دیگری است ردیف را پیوند دهید. اگر همان است از ردیف بگذرید و خود فرصت را تغییر دهید.',
      'Bu müşterinin aynı başlıklı, tutarı, günü ya da aşaması farklı bir fırsatı var. Bu başka bir fırsatsa satırı bağlayın. Aynısıysa satırı atlayıp fırsatın kendisini değiştirin.',
    ],
  'Same as row {0}': ['مانند ردیف {0}', 'Satır {0} ile aynı'],
  'Like {0}': ['مانند {0}', 'Benzeri: {0}'],
  'Created by {0}': ['ساختهٔ {0}', '{0} oluşturdu'],
  'Linked by {0}': ['پیوند به دست {0}', '{0} bağladı'],
  'Updated by {0}': ['به‌روزرسانی به دست {0}', '{0} güncelledi'],
  'Accepted by {0}': ['پذیرفتهٔ {0}', '{0} kabul etti'],
  'Skipped by {0}': ['{0} از آن گذشت', '{0} atladı'],
  'Accept all ready rows': ['پذیرش همهٔ ردیف‌های آماده', 'Hazır satırların tümünü kabul et'],
  'Accept {0} rows': ['پذیرش {0} ردیف', '{0} satırı kabul et'],
  'New rows are added as yours, and what is known by its ID stays as it is. Nobody is told.': [
    'ردیف‌های تازه به نام شما افزوده می‌شوند و آنچه با شناسه‌اش شناخته شده همان‌طور می‌ماند. به کسی خبر داده نمی‌شود.',
    'Yeni satırlar sizin adınıza eklenir; kimliğinden tanınanlar olduğu gibi kalır. Kimseye haber verilmez.',
  ],
  'Customers who are here get the properties of their row once, and each deal that no file has brought yet.': [
    'مشتریانی که اینجا هستند ویژگی‌های ردیف خود را یک بار می‌گیرند، و هر فرصتی را که هنوز فایلی نیاورده است.',
    'Burada olan müşteriler, satırlarındaki özellikleri bir kez, henüz hiçbir dosyanın getirmediği fırsatların ise her birini alır.',
  ],
  'New products are added. Nobody is told.': [
    'محصولات تازه افزوده می‌شوند. به کسی خبر داده نمی‌شود.',
    'Yeni ürünler eklenir. Kimseye haber verilmez.',
  ],
  'Update products that are known to what the file says': [
    'محصولات شناخته‌شده هم مطابق فایل به‌روز شوند',
    'Bilinen ürünleri de dosyadaki gibi güncelle',
  ],
  'Why these rows are right, for whoever asks later.': [
    'چرا این ردیف‌ها درست‌اند، برای کسی که بعداً بپرسد.',
    'Bu satırların neden doğru olduğu, sonra soracaklar için.',
  ],

  // One of them
  'This row is gone.': ['این ردیف دیگر نیست.', 'Bu satır artık yok.'],
  'Previous row': ['ردیف قبلی', 'Önceki satır'],
  'Next row': ['ردیف بعدی', 'Sonraki satır'],
  'Then row {0} opens.': ['سپس ردیف {0} باز می‌شود.', 'Sonra satır {0} açılır.'],
  'Save decision': ['ثبت تصمیم', 'Kararı kaydet'],
  'Review and decision evidence': ['شواهد بازبینی و تصمیم', 'İnceleme ve karar kanıtı'],
  'What becomes of this row': ['سرنوشت این ردیف', 'Bu satıra ne olacağı'],
  'Link to {0}': ['پیوند به {0}', 'Bağla: {0}'],
  'Has the same name': ['همین نام را دارد', 'Aynı adı taşıyor'],
  'Belongs to {0}. Whoever manages the CRM can decide this row.': [
    'متعلق به {0} است. کسی که مدیریت مشتریان را اداره می‌کند می‌تواند دربارهٔ این ردیف تصمیم بگیرد.',
    'Şu kişiye ait: {0}. Bu satıra CRM’i yöneten biri karar verebilir.',
  ],
  'Stays here:': ['اینجا می‌ماند:', 'Burada kalır:'],
  'Gets only what it lacks. Its details stay as they are.': [
    'فقط آنچه ندارد افزوده می‌شود. اطلاعات آن همان‌طور می‌ماند.',
    'Yalnızca eksikleri tamamlanır. Ayrıntıları olduğu gibi kalır.',
  ],
  'Gets the properties of this row': ['ویژگی‌های این ردیف را می‌گیرد', 'Bu satırın özelliklerini alır'],
  'Gets the deal “{0}”': ['فرصت «{0}» را می‌گیرد', '“{0}” fırsatını alır'],
  'Link to somebody else': ['پیوند به مشتری دیگر', 'Başka birine bağla'],
  'Create a new customer': ['ایجاد مشتری جدید', 'Yeni müşteri oluştur'],
  'Create a new product': ['ایجاد محصول جدید', 'Yeni ürün oluştur'],
  'Update {0}': ['به‌روزرسانی {0}', 'Güncelle: {0}'],
  'What the file says takes the place of what is there.': [
    'آنچه در فایل است جای اطلاعات کنونی را می‌گیرد.',
    'Dosyadakiler buradakilerin yerine geçer.',
  ],
  'Leave {0} as it is': ['{0} همان‌طور بماند', 'Olduğu gibi kalsın: {0}'],
  'Skip this row': ['رد کردن این ردیف', 'Bu satırı atla'],
  'This row is retained as source history. Its original time stays separate from the Ririda import time; it does not run an action or send a message.':
    [
      'این ردیف به‌عنوان تاریخچهٔ منبع نگه داشته می‌شود. زمان اصلی آن از زمان ورود به ریریدا جداست؛ کاری اجرا نمی‌کند و پیامی نمی‌فرستد.',
      'Bu satır kaynak geçmişi olarak saklanır. Özgün zamanı Ririda’ya alınma zamanından ayrı kalır; bir işlem başlatmaz, ileti göndermez.',
    ],
  'Import or link both customer identities first. This decision adds the reviewed relationship and preserves their details and other relationships.':
    [
      'نخست هر دو مشتری را وارد کنید یا پیوند دهید. این تصمیم رابطهٔ بازبینی‌شده را می‌افزاید و اطلاعات و رابطه‌های دیگرشان را حفظ می‌کند.',
      'Önce her iki müşteriyi içe aktarın ya da bağlayın. Bu karar incelenen ilişkiyi ekler; ayrıntılarını ve diğer ilişkilerini korur.',
    ],
  'This source event was imported before; confirmation creates no duplicate.': [
    'این رویداد پیش‌تر وارد شده است؛ تأیید آن چیزی را تکرار نمی‌کند.',
    'Bu kaynak olayı daha önce alındı; onaylamak yinelenen kayıt oluşturmaz.',
  ],
  'This source relationship was imported before. Reviewing it again preserves later Ririda changes and does not restore a removed relationship.':
    [
      'این رابطه پیش‌تر وارد شده است. بازبینی دوباره، تغییرهای بعدی در ریریدا را حفظ می‌کند و رابطهٔ برداشته‌شده را برنمی‌گرداند.',
      'Bu kaynak ilişkisi daha önce alındı. Yeniden incelemek Ririda’daki sonraki değişiklikleri korur ve kaldırılmış bir ilişkiyi geri getirmez.',
    ],
  'Confirm prior import and preserve current state': [
    'تأیید ورود پیشین و حفظ وضعیت کنونی',
    'Önceki aktarımı onayla ve bugünkü durumu koru',
  ],
  'Import reviewed history': ['ورود تاریخچهٔ بازبینی‌شده', 'İncelenen geçmişi içe aktar'],
  'Add reviewed relationship': ['افزودن رابطهٔ بازبینی‌شده', 'İncelenen ilişkiyi ekle'],
  'I reviewed the customer, original content and authorized audience for this history.': [
    'مشتری، محتوای اصلی و خوانندگان مجاز این تاریخچه را بازبینی کردم.',
    'Bu geçmişin müşterisini, özgün içeriğini ve yetkili okurlarını inceledim.',
  ],
  'I reviewed both identities and the relationship direction.': [
    'هر دو هویت و جهت رابطه را بازبینی کردم.',
    'Her iki kimliği ve ilişkinin yönünü inceledim.',
  ],
  'The customer with this source ID was erased. This row can only be skipped.': [
    'مشتری دارای این شناسهٔ منبع پاک شده است. از این ردیف فقط می‌توان گذشت.',
    'Bu kaynak kimliğine sahip müşteri silindi. Bu satır yalnızca atlanabilir.',
  ],
  'First import or link this customer ID in the same source.': [
    'نخست این شناسهٔ مشتری را در همین منبع وارد کنید یا پیوند دهید.',
    'Önce bu müşteri kimliğini aynı kaynakta içe aktarın ya da bağlayın.',
  ],
  'This customer is archived. Restore it before importing history.': [
    'این مشتری بایگانی شده است. پیش از ورود تاریخچه، آن را بازیابی کنید.',
    'Bu müşteri arşivde. Geçmişi içe aktarmadan önce geri yükleyin.',
  ],
  'Original source time': ['زمان اصلی منبع', 'Özgün kaynak zamanı'],
  Kind: ['نوع', 'Tür'],
  'What happened': ['چه شد', 'Ne oldu'],
  'From customer': ['از مشتری', 'Hangi müşteriden'],
  'To customer': ['به مشتری', 'Hangi müşteriye'],
  Phone: ['تلفن', 'Telefon'],
  Deal: ['فرصت فروش', 'Fırsat'],
  'The deal “{0}” comes with a file that has it right': [
    'فرصت فروش «{0}» با فایلی می‌آید که آن را درست نوشته باشد',
    '“{0}” fırsatı, onu doğru yazan bir dosyayla gelir',
  ],
  'Properties excluded by this mapping': ['ویژگی‌های کنارگذاشته در این نگاشت', 'Bu eşlemenin dışında kalan özellikler'],
  ID: ['شناسه', 'Kimlik'],
  'Correct this row': ['اصلاح این ردیف', 'Bu satırı düzelt'],
  'The original row is retained. Corrections help create or match the intended customer; linking preserves the existing customer’s details.':
    [
      'ردیف اصلی نگه داشته می‌شود. اصلاح به ساختن یا یافتن مشتری موردنظر کمک می‌کند؛ پیوند، اطلاعات مشتری موجود را حفظ می‌کند.',
      'Özgün satır korunur. Düzeltmeler doğru müşteriyi oluşturmaya ya da bulmaya yarar; bağlamak mevcut müşterinin ayrıntılarını korur.',
    ],
  'Corrected customer type': ['نوع اصلاح‌شدهٔ مشتری', 'Düzeltilen müşteri türü'],
  'Corrected customer name': ['نام اصلاح‌شدهٔ مشتری', 'Düzeltilen müşteri adı'],
  'Correction reason and evidence': ['دلیل و شواهد اصلاح', 'Düzeltme nedeni ve kanıtı'],
  'Correction: {0}': ['اصلاح: {0}', 'Düzeltme: {0}'],
  'Original source issue, corrected during review: {0}': [
    'ایراد اصلی منبع که هنگام بازبینی اصلاح شد: {0}',
    'İncelemede düzeltilen özgün kaynak sorunu: {0}',
  ],
})
