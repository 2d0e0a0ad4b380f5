import { defineCopy } from '#client/core/text/defineCopy.ts'

defineCopy({
  'A downloadable file URL is required.': ['این پرونده نشانی دانلود ندارد.', 'Bu dosyanın indirme adresi yok.'],
  'A file URL is required.': ['این پرونده نشانی ندارد.', 'Bu dosyanın adresi yok.'],
  'A downloadable Blob is required.': ['چیزی برای دانلود نیست.', 'İndirilecek bir şey yok.'],
  'Browser download is unavailable.': ['این مرورگر نمی‌تواند دانلود کند.', 'Bu tarayıcı indirme yapamıyor.'],
  'Download was incomplete. Try again.': ['دانلود کامل نشد. دوباره تلاش کنید.', 'İndirme tamamlanmadı. Tekrar deneyin.'],
  'Download failed with status {0}.': ['دانلود انجام نشد (وضعیت {0}).', 'İndirme başarısız oldu (durum {0}).'],
  'The file window could not be opened.': [
    'پنجرهٔ پرونده باز نشد. شاید مرورگر جلوی آن را گرفته باشد.',
    'Dosya penceresi açılamadı. Tarayıcı engellemiş olabilir.',
  ],
  'No browser viewer is available for this file.': [
    'مرورگر نمی‌تواند این پرونده را نشان دهد.',
    'Tarayıcı bu dosyayı gösteremiyor.',
  ],
  'Unsupported media type.': ['این نوع رسانه پشتیبانی نمی‌شود.', 'Bu ortam türü desteklenmiyor.'],
  'Invalid media ticket': ['مجوز پخش این پرونده معتبر نیست.', 'Bu dosyanın oynatma izni geçersiz.'],
  'The file upload was not confirmed. Please retry the upload.': [
    'بارگذاری پرونده تأیید نشد. لطفاً دوباره بارگذاری کنید.',
    'Dosyanın yüklendiği doğrulanmadı. Lütfen yeniden yükleyin.',
  ],
})
