import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  '{0}, {1}': ['{0}، {1}', '{0}, {1}'],
  'Add customer': ['افزودن مشتری', 'Müşteri ekle'],
  'Add deal': ['افزودن فرصت فروش', 'Fırsat ekle'],
  'Add ticket': ['افزودن درخواست پشتیبانی', 'Destek talebi ekle'],
  'Closes {0}': ['موعد بسته شدن {0}', 'Kapanış {0}'],
  'Closes today': ['امروز بسته می‌شود', 'Bugün kapanıyor'],
  Deals: ['فرصت‌های فروش', 'Fırsatlar'],
  'Deals, tickets and leads that you own stand here, the most pressing first.': [
    'فرصت‌ها، درخواست‌ها و سرنخ‌های شما اینجا هستند؛ فوری‌ترین‌ها در بالا.',
    'Sizin fırsatlarınız, talepleriniz ve adaylarınız burada görünür; en acil olan en üstte.',
  ],
  'Due {0}': ['مهلت: {0}', 'Süre: {0}', 'of an answer'],
  'Expected close {0}': ['موعد بسته شدن {0}', 'Tahmini kapanış {0}'],
  'My deals': ['فرصت‌های من', 'Fırsatlarım'],
  'My Work': ['کارهای من', 'İşlerim'],
  'New lead': ['سرنخ جدید', 'Yeni aday'],
  'New leads': ['سرنخ‌های جدید', 'Yeni adaylar'],
  'No deals, tickets or leads wait for you': [
    'هیچ فرصت، درخواست یا سرنخی منتظر شما نیست',
    'Sizi bekleyen fırsat, talep veya aday yok',
  ],
  'No expected close': ['بدون موعد بسته شدن', 'Kapanış tarihi yok'],
  'Nothing is overdue': ['هیچ کاری عقب نیفتاده است', 'Geciken bir şey yok'],
  'Opened {0}': ['ثبت: {0}', 'Açıldı: {0}'],
  'Recent customers': ['مشتریان اخیر', 'Son müşteriler'],
  'Waits for your approval': ['منتظر تأیید شماست', 'Onayınızı bekliyor'],
  'Start here': ['از اینجا شروع کنید', 'Buradan başlayın'],
})
