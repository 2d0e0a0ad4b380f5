import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Export CSV': ['خروجی CSV', 'CSV olarak dışa aktar'],
  'Download CSV': ['دانلود CSV', 'CSV indir'],
  Rows: ['ردیف‌ها', 'Satırlar'],
  Columns: ['ستون‌ها', 'Sütunlar'],
  'There are too many customers. Narrow the filters.': [
    'تعداد مشتریان برای این کار زیاد است. فیلترهای بیشتری بگذارید.',
    'Çok fazla müşteri var. Filtreleri daraltın.',
  ],
  'What it is for': ['کاربرد آن', 'Ne için'],
  'A table to read': ['جدولی برای افراد', 'Okumak için tablo'],
  'A file for another workspace': ['وارد کردن در ورکاسپیسی دیگر', 'Başka bir çalışma alanına aktarmak için'],
  'Exported files': ['خروجی‌های گرفته‌شده', 'İndirilen dosyalar'],
  'Nobody has exported anything from the CRM yet.': [
    'هنوز کسی خروجی نگرفته است.',
    'Henüz kimse CRM’den dosya indirmedi.',
  ],
  When: ['کی', 'Ne zaman'],
  What: ['چه', 'Ne'],
  Recipient: ['گیرنده', 'Alıcı'],
  'A file holds {0} products at most. Narrow the filters.': [
    'هر فایل حداکثر {0} محصول دارد. فیلترهای بیشتری بگذارید.',
    'Bir dosyada en çok {0} ürün olabilir. Filtreleri daraltın.',
  ],
  'A file holds {0} rows at most. Narrow the filters, or make a report of a segment.': [
    'هر فایل حداکثر {0} ردیف دارد. فیلترهای بیشتری بگذارید یا از یک گروه مشتریان گزارش بسازید.',
    'Bir dosyada en çok {0} satır olabilir. Filtreleri daraltın veya bir segmentin raporunu hazırlayın.',
  ],
  'Make a report': ['ساخت گزارش', 'Rapor hazırla'],
  'More than {0} rows come as a report, which is made while you go on.': [
    'بیش از {0} ردیف به‌صورت گزارش می‌آید؛ تا ساخته شود به کارتان برسید.',
    '{0} satırdan fazlası rapor olarak hazırlanır; siz bu arada çalışmaya devam edersiniz.',
  ],
  'Generation and auditing are confirmed. Browser delivery cannot be confirmed. Review a new export to obtain a file.':
    [
      'فایل ساخته شد، اما معلوم نیست به مرورگر شما رسیده باشد. اگر نرسیده، دوباره خروجی بگیرید.',
      'Dosya hazırlandı, ama size ulaşıp ulaşmadığı bilinmiyor. Ulaşmadıysa yeniden dışa aktarın.',
    ],
  'You cannot export any of these fields.': [
    'اجازهٔ خروجی گرفتن از این فیلدها را ندارید.',
    'Bu alanların hiçbirini dışa aktaramazsınız.',
  ],
  'I have checked what leaves the CRM with this file': [
    'می‌دانم چه اطلاعاتی در این فایل از اینجا بیرون می‌رود',
    'CRM’den hangi bilgilerin çıktığını kontrol ettim',
  ],
  'The file was handed to your browser.': ['فایل به مرورگر شما فرستاده شد.', 'Dosya indirildi.'],
})
