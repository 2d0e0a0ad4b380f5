import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  Scan: ['اسکن', 'Tara'],

  // Pages
  'Add pages': ['افزودن صفحه', 'Sayfa ekle'],
  'Scan paper with the camera, or choose photos and PDF files. Up to {0} pages.': [
    'با دوربین از کاغذ عکس بگیرید، یا عکس و فایل PDF انتخاب کنید. حداکثر {0} صفحه.',
    'Kâğıdı kamerayla tarayın ya da fotoğraf ve PDF dosyaları seçin. En fazla {0} sayfa.',
  ],
  'Use camera': ['استفاده از دوربین', 'Kamerayı kullan'],
  'Device camera': ['دوربین دستگاه', 'Cihaz kamerası'],
  'Photos or PDF': ['عکس یا PDF', 'Fotoğraf veya PDF'],
  'Page {0}': ['صفحهٔ {0}', 'Sayfa {0}'],
  'Page {0}, left out': ['صفحهٔ {0}، کنار گذاشته شده', 'Sayfa {0}, dışarıda bırakıldı'],
  'Page actions': ['کارهای صفحه', 'Sayfa işlemleri'],
  'Move earlier': ['انتقال به قبل', 'Öne taşı'],
  'Move later': ['انتقال به بعد', 'Sona doğru taşı'],
  'Leave this page out': ['کنار گذاشتن این صفحه', 'Bu sayfayı dışarıda bırak'],
  'Include this page': ['گنجاندن این صفحه', 'Bu sayfayı dahil et'],
  'Use the whole picture': ['استفاده از کل تصویر', 'Resmin tamamını kullan'],
  'Undo the corner change': ['برگرداندن تغییر گوشه', 'Köşe değişikliğini geri al'],
  'Remove page': ['برداشتن صفحه', 'Sayfayı kaldır'],

  // The corners
  Corners: ['گوشه‌ها', 'Köşeler'],
  'Original document': ['سند اصلی', 'Orijinal belge'],
  'Top left corner': ['گوشهٔ بالا چپ', 'Sol üst köşe'],
  'Top right corner': ['گوشهٔ بالا راست', 'Sağ üst köşe'],
  'Bottom right corner': ['گوشهٔ پایین راست', 'Sağ alt köşe'],
  'Bottom left corner': ['گوشهٔ پایین چپ', 'Sol alt köşe'],
  'Drag a corner for a magnified view. Arrow keys move one pixel; Shift moves ten.': [
    'برای نمای بزرگ‌شده، گوشه را بکشید. کلیدهای جهت یک پیکسل و همراه Shift ده پیکسل جابه‌جا می‌کنند.',
    'Büyütülmüş görünüm için bir köşeyi sürükleyin. Ok tuşları bir piksel hareket ettirir; Shift on hamle yapar.',
  ],
  'No page was found in this picture. Move the corners to its edges.': [
    'در این تصویر صفحه‌ای پیدا نشد. گوشه‌ها را به لبه‌های آن ببرید.',
    'Bu resimde sayfa bulunamadı. Köşeleri kenarlarına taşıyın.',
  ],
  'The page could not be looked for. Move the corners to its edges.': [
    'جستجوی صفحه ممکن نشد. گوشه‌ها را به لبه‌های آن ببرید.',
    'Sayfa aranamadı. Köşeleri kenarlarına taşıyın.',
  ],

  // How it looks
  Result: ['نتیجه', 'Sonuç'],
  'Scanned page': ['صفحهٔ اسکن‌شده', 'Taranan sayfa'],
  'Preparing preview…': ['آماده‌سازی پیش‌نمایش…', 'Önizleme hazırlanıyor…'],
  Turn: ['چرخاندن', 'Döndür'],
  Look: ['ظاهر صفحه', 'Görünüş'],
  Enhanced: ['بهبودیافته', 'İyileştirilmiş'],
  Gray: ['خاکستری', 'Gri'],
  'Black and white': ['سیاه‌وسفید', 'Siyah beyaz'],
  Brightness: ['روشنایی', 'Parlaklık'],
  Contrast: ['کنتراست', 'Kontrast'],
  'Use for all pages': ['استفاده برای همهٔ صفحه‌ها', 'Tüm sayfalar için kullan'],

  // The camera
  Camera: ['دوربین', 'Kamera'],
  'Starting camera…': ['در حال روشن کردن دوربین…', 'Kamera açılıyor…'],
  'Close camera': ['بستن دوربین', 'Kamerayı kapat'],
  'Take the page': ['گرفتن صفحه', 'Sayfayı çek'],
  'Switch camera': ['تعویض دوربین', 'Kamerayı değiştir'],
  'Camera light': ['چراغ دوربین', 'Kamera ışığı'],
  Zoom: ['بزرگ‌نمایی', 'Yakınlaştırma'],
  Automatic: ['خودکار', 'Otomatik'],

  // The file
  'PDF, searchable': ['PDF، متن قابل جستجو', 'PDF, aranabilir'],
  'Save as': ['ذخیره به‌صورت', 'Farklı kaydet'],
  PDF: ['PDF', 'PDF'],
  'JPEG images': ['تصویرهای JPEG', 'JPEG resimleri'],
  Quality: ['کیفیت', 'Kalite'],
  Standard: ['استاندارد', 'Standart'],
  High: ['زیاد', 'Yüksek'],
  Best: ['بهترین', 'En iyi'],
  Paper: ['کاغذ', 'Kâğıt'],
  'As large as the page': ['به‌اندازهٔ صفحه', 'Sayfa kadar'],
  'Recognize text': ['تشخیص متن', 'Metni tanı'],
  'Language of the text': ['زبان متن', 'Metnin dili'],
  'English and Persian': ['انگلیسی و فارسی', 'İngilizce ve Farsça'],
  'Attach 1 page': ['پیوست ۱ صفحه', '1 sayfa ekle'],
  'Attach {0} pages': ['پیوست {0} صفحه', '{0} sayfayı ekle'],
  'Download or save…': ['دانلود یا ذخیره…', 'İndir veya kaydet…'],
  Attached: ['پیوست شد', 'Eklendi'],
  'Download {0}': ['دانلود {0}', '{0} öğesini indir'],
  'Save as a document': ['ذخیره به‌عنوان سند', 'Belge olarak kaydet'],
  'Saving as a document…': ['ذخیره به‌عنوان سند…', 'Belge olarak kaydediliyor…'],
  'Saved as a document that only you and the workspace’s owner can open': [
    'به‌عنوان سندی ذخیره شد که فقط شما و مالک ورکاسپیس باز می‌کنید',
    'Yalnızca sizin ve çalışma alanı sahibinin açabileceği bir belge olarak kaydedildi',
  ],
  'The document could not be saved. Your pages are still here.': [
    'سند ذخیره نشد. صفحه‌ها محفوظ‌اند.',
    'Belge kaydedilemedi. Sayfalarınız hâlâ burada.',
  ],
  'The text could not be copied': ['متن کپی نشد', 'Metin kopyalanamadı'],
  'Copy text': ['کپی متن', 'Metni kopyala'],

  'Discard this scan?': ['این اسکن دور انداخته شود؟', 'Bu tarama silinsin mi?'],
  'Its pages are not attached or saved yet.': [
    'صفحه‌های آن هنوز پیوست یا ذخیره نشده‌اند.',
    'Sayfaları henüz eklenmedi veya kaydedilmedi.',
  ],
  'Go on scanning': ['ادامهٔ اسکن', 'Taramaya devam et'],

  // What is going on
  'Reading pages…': ['در حال خواندن صفحه‌ها…', 'Sayfaları okumak…'],
  'Finding corners…': ['در حال یافتن گوشه‌ها…', 'Köşeleri bulmak…'],
  'Preparing scans…': ['آماده‌سازی اسکن‌ها…', 'Taramalar hazırlanıyor…'],
  'Preparing page {0} of {1}…': ['آماده‌سازی صفحهٔ {0} از {1}…', '{1} sayfasının {0}. sayfası hazırlanıyor…'],
  'Reading text… {0}%': ['خواندن متن… {0}٪', 'Metin okunuyor…%{0}'],
  'Attaching…': ['پیوست کردن…', 'Ekleniyor…'],

  // What went wrong
  'A file can have up to 40 MB. The others before it were added.': [
    'هر فایل می‌تواند تا ۴۰ مگابایت باشد. فایل‌های پیش از آن افزوده شدند.',
    'Bir dosya en çok 40 MB olabilir. Ondan öncekiler eklendi.',
  ],
  'A scan can have up to {0} pages.': [
    'هر اسکن می‌تواند تا {0} صفحه داشته باشد.',
    'Bir tarama en çok {0} sayfa olabilir.',
  ],
  'This picture is too large for this device.': [
    'این تصویر برای این دستگاه بیش از حد بزرگ است.',
    'Bu resim bu cihaz için çok büyük.',
  ],
  'A file could not be read. Choose photos or PDF files.': [
    'یک فایل خوانده نشد. عکس یا فایل PDF انتخاب کنید.',
    'Bir dosya okunamadı. Fotoğraf veya PDF dosyaları seçin.',
  ],
  'Camera unavailable or permission denied. Allow camera access, upload photos, or use “Device camera”.': [
    'دوربین در دسترس نیست یا اجازه داده نشده. اجازهٔ دوربین بدهید، عکس بارگذاری کنید یا «دوربین دستگاه» را بزنید.',
    'Kamera kullanılamıyor veya izin reddedildi. Kamera erişimine izin verin, fotoğraf yükleyin veya “Cihaz kamerası”nı kullanın.',
  ],
  'This camera cannot apply that setting.': [
    'این دوربین از این تنظیم پشتیبانی نمی‌کند.',
    'Bu kamera bu ayarı uygulayamaz.',
  ],
  'Preview failed. Please try again.': [
    'پیش‌نمایش آماده نشد. دوباره تلاش کنید.',
    'Önizleme hazırlanamadı. Lütfen tekrar deneyin.',
  ],
  'Export failed. Your pages are still here. Retry, or turn off text recognition if OCR could not load.': [
    'خروجی آماده نشد. صفحه‌ها محفوظ‌اند. دوباره تلاش کنید یا اگر OCR بارگذاری نشد، تشخیص متن را خاموش کنید.',
    'Dışa aktarma başarısız oldu. Sayfalarınız hâlâ burada. OCR yüklenemezse yeniden deneyin veya metin tanımayı kapatın.',
  ],
  'Only 1 more file can be attached. Select one page or use PDF.': [
    'فقط ۱ فایل دیگر می‌توان پیوست کرد. یک صفحه را انتخاب کنید یا PDF بسازید.',
    'Yalnızca 1 dosya daha eklenebilir. Tek sayfa seçin veya PDF kullanın.',
  ],
  'Only {0} attachment slots remain. Select fewer pages or use PDF.': [
    'فقط {0} جای پیوست باقی مانده. صفحه‌های کمتری انتخاب کنید یا PDF بسازید.',
    'Yalnızca {0} ek yuvası kaldı. Daha az sayfa seçin veya PDF kullanın.',
  ],
  'The scan exceeds the upload limit. Choose a lower quality or fewer pages.': [
    'حجم اسکن بیشتر از سقف بارگذاری است. کیفیت یا تعداد صفحه‌ها را کم کنید.',
    'Tarama yükleme sınırını aşıyor. Daha düşük bir kalite veya daha az sayfa seçin.',
  ],
  'Some files were not attached. Retry to attach only the remaining files.': [
    'بعضی فایل‌ها پیوست نشدند. با تلاش دوباره فقط فایل‌های باقی‌مانده پیوست می‌شوند.',
    'Bazı dosyalar eklenmedi. Yalnızca kalan dosyaları eklemeyi yeniden deneyin.',
  ],
})
