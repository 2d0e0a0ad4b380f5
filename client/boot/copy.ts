import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'App crashed': ['برنامه از کار افتاد', 'Uygulama çöktü'],
  'Crash report sent to Ririda Platform Admin.': [
    'گزارش خطا برای مدیر پلتفرم ریریدا فرستاده شد.',
    'Çökme raporu Ririda platform yöneticisine gönderildi.',
  ],
  'Crash report will be sent automatically when possible.': [
    'گزارش خطا به‌محض امکان خودکار فرستاده می‌شود.',
    'Çökme raporu mümkün olduğunda otomatik gönderilecek.',
  ],
  'Unknown error': ['خطای ناشناخته', 'Bilinmeyen hata'],
  Reload: ['بارگذاری دوباره', 'Yeniden yükle'],
  'Reset session': ['بازنشانی نشست', 'Oturumu sıfırla'],
  'Update ready': ['به‌روزرسانی آماده است', 'Güncelleme hazır'],
  'New app files are available. Reload when you are ready to continue.': [
    'نسخهٔ تازه‌ای از برنامه آماده است. هر وقت آماده بودید، صفحه را دوباره بارگذاری کنید.',
    'Uygulamanın yeni sürümü hazır. Devam etmeye hazır olduğunuzda sayfayı yeniden yükleyin.',
  ],
  'Updating app': ['در حال به‌روزرسانی برنامه', 'Uygulama güncelleniyor'],
  'This page has stopped working.': ['این صفحه از کار افتاد.', 'Bu sayfa çalışmayı durdurdu.'],
  'The rest of Ririda goes on. What you wrote is kept on this device.': [
    'بقیهٔ ریریدا کار می‌کند. نوشته‌های شما روی این دستگاه مانده است.',
    'Ririda’nın geri kalanı çalışıyor. Yazdıklarınız bu cihazda duruyor.',
  ],
  'This page could not be loaded.': ['این صفحه بارگذاری نشد.', 'Bu sayfa yüklenemedi.'],
  'It opens as soon as the connection is back.': ['به‌محض برگشتن اتصال باز می‌شود.', 'Bağlantı gelir gelmez açılacak.'],
})
