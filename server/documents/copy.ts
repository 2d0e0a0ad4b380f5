import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This item changed. Refresh and try again.': [
    'این مورد تغییر کرده است. صفحه را تازه‌سازی کنید.',
    'Bu öğe değişti. Sayfayı yenileyip tekrar deneyin.',
  ],
  '“{0}” would exceed 20 tags. Add fewer tags; no items were changed.': [
    '«{0}» بیش از ۲۰ برچسب خواهد داشت. برچسب‌های کمتری اضافه کنید؛ هیچ موردی تغییر نکرده است.',
    '“{0}” 20 etiketi aşardı. Daha az etiket ekleyin; hiçbir öğe değiştirilmedi.',
  ],
  'Somebody has changed the fields of this library meanwhile. Please look at them again.': [
    'کسی در این میان فیلدهای این کتابخانه را تغییر داده است. لطفاً دوباره نگاهشان کنید.',
    'Bu arada biri bu kitaplığın alanlarını değiştirdi. Lütfen yeniden bakın.',
  ],
  'The source of this file is unavailable.': ['منبع این فایل در دسترس نیست.', 'Bu dosyanın kaynağına ulaşılamıyor.'],
  'Folders can lie at most {0} deep.': [
    'پوشه‌ها حداکثر {0} سطح تودرتو می‌شوند.',
    'Klasörler en çok {0} düzey iç içe olabilir.',
  ],
  'A folder can not be moved into itself.': ['پوشه را نمی‌توان به درون خودش برد.', 'Bir klasör kendi içine taşınamaz.'],
})
