import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  Amended: ['اصلاح‌شده', 'Yerine yenisi geçti'],
  'The rows or your access have changed. Review the export again.': [
    'ردیف‌ها یا دسترسی شما تغییر کرده‌اند. دوباره بررسی کنید.',
    'Bu arada satırlar veya izinleriniz değişti. Yeniden bakın.',
  ],
  'There are too many customers to find out who belongs to this segment.': [
    'تعداد مشتریان این گروه برای این کار زیاد است.',
    'Bu segmentte çok fazla müşteri var. Filtreleri daraltın.',
  ],
  'This is more than {0} rows. A report job makes longer files.': [
    'بیش از {0} ردیف است. برای فایل‌های بزرگ‌تر گزارش بسازید.',
    'Bu, {0} satırdan fazla. Bunun yerine bir rapor hazırlayın.',
  ],
  'You cannot export any of these fields.': [
    'اجازهٔ خروجی گرفتن از این فیلدها را ندارید.',
    'Bu alanların hiçbirini dışa aktaramazsınız.',
  ],
  'Another workspace takes {0} of your own fields with its products at most. Choose fewer columns.': [
    'همراه محصولات حداکثر {0} فیلد سفارشی به ورکاسپیس دیگر می‌رود. ستون‌های کمتری انتخاب کنید.',
    'Başka bir çalışma alanına ürünlerle birlikte en çok {0} kendi alanınız aktarılabilir. Daha az sütun seçin.',
  ],
  Yes: ['بله', 'Evet'],
  No: ['خیر', 'Hayır'],
  Phone: ['تلفن', 'Telefon'],
  Email: ['ایمیل', 'E-posta'],
})
