import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'You have unsaved changes.': ['تغییرهای ذخیره‌نشده دارید.', 'Kaydedilmemiş değişiklikleriniz var.'],
  'Your changes are kept here.': ['تغییرهای شما همین‌جا مانده است.', 'Değişiklikleriniz burada duruyor.'],
  'Undo changes': ['برگرداندن تغییرها', 'Değişiklikleri geri al'],
  '{0} did not finish loading': ['بارگذاری {0} کامل نشد', '{0} tam olarak yüklenemedi'],
  'Retry to view and edit these settings.': [
    'برای دیدن و ویرایش این تنظیمات دوباره تلاش کنید.',
    'Bu ayarları görmek ve düzenlemek için yeniden deneyin.',
  ],
  'Loading {0}': ['در حال بارگذاری {0}', '{0} yükleniyor'],
})
