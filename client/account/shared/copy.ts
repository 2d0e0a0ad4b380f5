import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'You have unsaved changes.': ['تغییرهای ذخیره‌نشده دارید.', 'Kaydedilmemiş değişiklikleriniz var.'],
  'Your changes are kept here.': ['تغییرهای شما همین‌جا مانده است.', 'Değişiklikleriniz burada duruyor.'],
  'Undo changes': ['برگرداندن تغییرها', 'Değişiklikleri geri al'],
})
