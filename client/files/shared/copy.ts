import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Add files': ['افزودن فایل', 'Dosya ekle'],
  'Drop files here': ['فایل‌ها را اینجا رها کنید', 'Dosyaları buraya bırakın'],
  'Remove {0}': ['برداشتن {0}', '{0} öğesini kaldır'],
  'Cancel {0}': ['لغو {0}', '{0} yüklemesini iptal et'],
  'Open {0}': ['باز کردن {0}', '{0} öğesini aç'],
  '“{0}” could not be uploaded': ['«{0}» بارگذاری نشد', '“{0}” yüklenemedi'],
  'A file could not be uploaded, so nothing was sent.': [
    'یکی از فایل‌ها بارگذاری نشد، بنابراین چیزی ارسال نشد.',
    'Bir dosya yüklenemediği için hiçbir şey gönderilmedi.',
  ],
  'A file can have up to {0} MB.': ['هر پرونده می‌تواند تا {0} مگابایت باشد.', 'Bir dosya en çok {0} MB olabilir.'],
  'Without Compression': ['بدون فشرده‌سازی', 'Sıkıştırmadan'],
  'The files could not be added': ['فایل‌ها افزوده نشدند', 'Dosyalar eklenemedi'],

  'Maximum {0} attachments': ['حداکثر {0} پیوست', 'En fazla {0} ek'],
  'A message can contain up to {0} photos, videos, or files.': [
    'هر پیام می‌تواند تا {0} عکس، ویدیو یا فایل داشته باشد.',
    'Bir mesajda en fazla {0} fotoğraf, video veya dosya olabilir.',
  ],

  Uploading: ['در حال بارگذاری', 'Yükleniyor'],
  'Waiting for update': ['در انتظار به‌روزرسانی', 'Güncelleme bekleniyor'],
  'Preparing file…': ['آماده‌سازی فایل…', 'Dosya hazırlanıyor…'],
  'Finalizing upload…': ['نهایی‌سازی بارگذاری…', 'Yükleme tamamlanıyor…'],
  'Your selected file is kept and will upload automatically when the update finishes.': [
    'فایل انتخابی شما نگه داشته شده و پس از پایان به‌روزرسانی خودکار بارگذاری می‌شود.',
    'Seçtiğiniz dosya saklanıyor ve güncelleme bitince kendiliğinden yüklenecek.',
  ],

  '{0} media attachments': ['{0} پیوست رسانه‌ای', '{0} medya eki'],
  File: ['فایل', 'Dosya'],
  Ready: ['آماده', 'Hazır'],
  'Save As': ['ذخیره به‌عنوان', 'Farklı kaydet'],
  'Cancel download': ['لغو دانلود', 'İndirmeyi iptal et'],
  'Retry download': ['تلاش دوباره برای دانلود', 'İndirmeyi yeniden dene'],
  'Download failed — tap to retry': [
    'دانلود ناموفق بود — برای تلاش دوباره بزنید',
    'İndirilemedi — yeniden denemek için dokunun',
  ],

  // Films and sounds
  Play: ['پخش', 'Oynat'],
  Pause: ['مکث', 'Duraklat'],
  'Video progress': ['پیشرفت ویدیو', 'Video ilerlemesi'],
  'Playback speed': ['سرعت پخش', 'Oynatma hızı'],
  Mute: ['بی‌صدا', 'Sesi kapat'],
  Unmute: ['باصدا', 'Sesi aç'],
  'Full screen': ['تمام‌صفحه', 'Tam ekran'],

  // The viewer
  Download: ['دانلود', 'İndir'],
  'More actions': ['کارهای بیشتر', 'Diğer işlemler'],
  'Copy link': ['کپی پیوند', 'Bağlantıyı kopyala'],
  'Link copied': ['پیوند کپی شد', 'Bağlantı kopyalandı'],
  'The link could not be copied': ['پیوند کپی نشد', 'Bağlantı kopyalanamadı'],
  'Open in a new tab': ['باز کردن در زبانهٔ تازه', 'Yeni sekmede aç'],
  'Zoom in': ['بزرگ‌نمایی', 'Yakınlaştır'],
  'Zoom out': ['کوچک‌نمایی', 'Uzaklaştır'],
  'Previous file': ['فایل قبلی', 'Önceki dosya'],
  'Next file': ['فایل بعدی', 'Sonraki dosya'],
  'The file could not be saved': ['فایل ذخیره نشد', 'Dosya kaydedilemedi'],
  'The file could not be opened': ['فایل باز نشد', 'Dosya açılamadı'],
  'This file cannot be shown here. Save it to open it with its own program.': [
    'این فایل اینجا نمایش داده نمی‌شود. آن را ذخیره کنید تا با برنامهٔ خودش باز شود.',
    'Bu dosya burada gösterilemiyor. Kendi programıyla açmak için kaydedin.',
  ],
  'The file is too large to preview.': ['فایل برای پیش‌نمایش بیش از حد بزرگ است.', 'Dosya önizlenemeyecek kadar büyük.'],
  'This file is not a valid PDF.': ['این فایل یک PDF معتبر نیست.', 'Bu dosya geçerli bir PDF değil.'],
  'Document preview': ['پیش‌نمایش سند', 'Belge önizlemesi'],
  'Previous page': ['صفحهٔ قبلی', 'Önceki sayfa'],
  'Next page': ['صفحهٔ بعدی', 'Sonraki sayfa'],
  'Page {0} of {1}': ['صفحهٔ {0} از {1}', 'Sayfa {0} / {1}'],
  'Page {0}': ['صفحهٔ {0}', 'Sayfa {0}'],
  'Rendering page…': ['در حال آماده‌سازی صفحه…', 'Sayfa hazırlanıyor…'],
  '{0} items in archive': ['{0} مورد در بایگانی', 'Arşivde {0} öğe'],
  'Showing the first {0} rows.': ['{0} سطر نخست نمایش داده می‌شود.', 'İlk {0} satır gösteriliyor.'],
  Sheets: ['برگه‌ها', 'Sayfalar'],
  'Showing the first 2,000 items.': ['۲٬۰۰۰ مورد نخست نمایش داده می‌شود.', 'İlk 2.000 öğe gösteriliyor.'],

  'Folder is too large to prepare in the browser. Upload a ZIP file instead.': [
    'پوشه برای آماده‌سازی در مرورگر بیش از حد بزرگ است. به‌جای آن یک فایل ZIP بارگذاری کنید.',
    'Klasör tarayıcıda hazırlanamayacak kadar büyük. Bunun yerine bir ZIP dosyası yükleyin.',
  ],
  'Unsupported folder entry': ['این مورد در پوشه پشتیبانی نمی‌شود', 'Klasörde desteklenmeyen öğe'],
  'Invalid folder entry name': ['نام یکی از موارد پوشه نامعتبر است', 'Klasördeki bir öğenin adı geçersiz'],
})
