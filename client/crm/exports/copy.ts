import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Export CSV': ['خروجی CSV', 'CSV olarak dışa aktar'],
  'Download CSV': ['دانلود CSV', 'CSV indir'],
  Rows: ['ردیف‌ها', 'Satırlar'],
  Columns: ['ستون‌ها', 'Sütunlar'],
  'There are too many customers to find out who belongs to it. Narrow the filters.': [
    'شمار مشتریان بیش از آن است که اعضای آن معلوم شود. فیلترها را محدودتر کنید.',
    'Kimlerin girdiğini bulmak için çok fazla müşteri var. Filtreleri daraltın.',
  ],
  'What it is for': ['کاربرد آن', 'Ne işe yarar'],
  'A table for people': ['جدولی برای افراد', 'İnsanlar için bir tablo'],
  'An import into another workspace': ['درون‌ریزی در ورکاسپیسی دیگر', 'Başka bir çalışma alanına aktarma'],
  'Files taken out': ['فایل‌های بیرون‌برده', 'Dışa çıkarılan dosyalar'],
  'Nobody has taken a file out of the CRM yet.': [
    'هنوز کسی فایلی از مدیریت مشتریان بیرون نبرده است.',
    'Henüz kimse CRM’den dosya çıkarmadı.',
  ],
  When: ['کی', 'Ne zaman'],
  What: ['چه', 'Ne'],
  Recipient: ['گیرنده', 'Alıcı'],
  'A file holds {0} products at most. Narrow the filters.': [
    'هر فایل حداکثر {0} محصول دارد. فیلترها را محدودتر کنید.',
    'Bir dosyada en çok {0} ürün olabilir. Filtreleri daraltın.',
  ],
  'A file holds {0} rows at most. Narrow the filters, or make a report of a segment.': [
    'هر فایل حداکثر {0} ردیف دارد. فیلترها را محدودتر کنید یا از یک بخش مشتریان گزارش بسازید.',
    'Bir dosyada en çok {0} satır olabilir. Filtreleri daraltın veya bir segmentin raporunu hazırlayın.',
  ],
  'Make a report': ['ساخت گزارش', 'Rapor hazırla'],
  'More than {0} rows come as a report, which is made while you go on.': [
    'بیش از {0} ردیف به‌صورت گزارش می‌آید که هم‌زمان با کار شما ساخته می‌شود.',
    '{0} satırdan fazlası, siz çalışırken hazırlanan bir rapor olarak gelir.',
  ],
  'Generation and auditing are confirmed. Browser delivery cannot be confirmed. Review a new export to obtain a file.':
    [
      'ساخت و ثبت فایل تأیید شد، اما رسیدن آن به مرورگر تأییدپذیر نیست. برای دریافت فایل، خروجی تازه‌ای را بازبینی کنید.',
      'Dosyanın hazırlandığı ve kaydedildiği doğrulandı. Tarayıcıya ulaştığı doğrulanamıyor. Dosya almak için yeni bir dışa aktarımı inceleyin.',
    ],
  'You may take none of these fields out of the CRM.': [
    'شما نمی‌توانید هیچ‌یک از این فیلدها را از مدیریت مشتریان بیرون ببرید.',
    'Bu alanların hiçbirini CRM dışına aktaramazsınız.',
  ],
  'I have reviewed what this file takes out of the CRM': [
    'آنچه این فایل از مدیریت مشتریان بیرون می‌برد را بازبینی کرده‌ام',
    'Bu dosyanın CRM dışına neyi çıkardığını inceledim',
  ],
  'The file was handed to your browser.': ['فایل به مرورگر شما سپرده شد.', 'Dosya tarayıcınıza verildi.'],
})
