import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'This file was not uploaded by you.': ['این فایل را شما بارگذاری نکرده‌اید.', 'Bu dosyayı siz yüklemediniz.'],
  'Download {0}': ['دانلود {0}', '{0} öğesini indir'],
  'Add files': ['افزودن فایل', 'Dosya ekle'],
  'Drop files here': ['فایل‌ها را اینجا رها کنید', 'Dosyaları buraya bırakın'],
  'Cancel {0}': ['لغو {0}', '{0} yüklemesini iptal et'],
  '“{0}” could not be uploaded': ['«{0}» بارگذاری نشد', '“{0}” yüklenemedi'],
  'A file could not be uploaded, so nothing was sent.': [
    'یکی از فایل‌ها بارگذاری نشد، بنابراین چیزی ارسال نشد.',
    'Bir dosya yüklenemediği için hiçbir şey gönderilmedi.',
  ],
  'A file can have up to {0} MB.': ['هر پرونده می‌تواند تا {0} مگابایت باشد.', 'Bir dosya en çok {0} MB olabilir.'],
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
  'Save As': ['ذخیره به‌عنوان', 'Farklı kaydet'],
  'Cancel download': ['لغو دانلود', 'İndirmeyi iptal et'],
  'Retry download': ['تلاش دوباره برای دانلود', 'İndirmeyi yeniden dene'],
  'Download failed — tap to retry': [
    'دانلود ناموفق بود — برای تلاش دوباره بزنید',
    'İndirilemedi — yeniden denemek için dokunun',
  ],
})
