import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Ririda Documents': ['مستندات ریریدا', 'Ririda Belgeler'],
  'Shared files': ['فایل‌های اشتراک‌گذاری‌شده', 'Paylaşılan dosyalar'],
  'Share unavailable': ['اشتراک در دسترس نیست', 'Paylaşım kullanılamıyor'],
  'Loading documents': ['بارگذاری مستندات', 'Belgeler yükleniyor'],
  'No available files.': ['فایلی برای نمایش وجود ندارد.', 'Görüntülenecek dosya yok.'],
  'Open folder': ['باز کردن پوشه', 'Klasörü aç'],
  'Load more': ['بیشتر', 'Daha fazla'],
  '“{0}” could not be opened': ['«{0}» باز نشد', '“{0}” açılamadı'],
})
