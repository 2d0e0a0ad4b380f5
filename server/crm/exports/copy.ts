import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'The rows or your access have changed. Review the export again.': [
    'ردیف‌ها یا دسترسی شما تغییر کرده‌اند. خروجی را دوباره بازبینی کنید.',
    'Satırlar veya erişiminiz değişti. Dışa aktarımı yeniden inceleyin.',
  ],
  'There are too many customers to find out who belongs to this segment.': [
    'شمار مشتریان بیش از آن است که اعضای این بخش معلوم شود.',
    'Bu segmente kimlerin girdiğini bulmak için çok fazla müşteri var.',
  ],
  'This is more than {0} rows. A report job makes longer files.': [
    'این بیش از {0} ردیف است. فایل‌های بلندتر را یک کار گزارش می‌سازد.',
    'Bu, {0} satırdan fazla. Daha uzun dosyaları bir rapor işi hazırlar.',
  ],
  'You may take none of these fields out of the CRM.': [
    'شما نمی‌توانید هیچ‌یک از این فیلدها را از مدیریت مشتریان بیرون ببرید.',
    'Bu alanların hiçbirini CRM dışına aktaramazsınız.',
  ],
  'Another workspace takes {0} of your own fields with its products at most. Choose fewer columns.': [
    'یک ورکاسپیس دیگر حداکثر {0} فیلد خود شما را همراه محصولات می‌پذیرد. ستون‌های کمتری انتخاب کنید.',
    'Başka bir çalışma alanı ürünlerle birlikte en çok {0} özel alanınızı alır. Daha az sütun seçin.',
  ],
  Yes: ['بله', 'Evet'],
  No: ['خیر', 'Hayır'],
  Phone: ['تلفن', 'Telefon'],
  Email: ['ایمیل', 'E-posta'],
})
