import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'This part could not be loaded.': ['این بخش بارگیری نشد.', 'Bu bölüm yüklenemedi.'],
  'This part has stopped working.': ['این بخش از کار افتاد.', 'Bu bölüm çalışmayı durdurdu.'],
  'It opens as soon as the connection is back.': ['به‌محض برگشتن اتصال باز می‌شود.', 'Bağlantı gelir gelmez açılacak.'],
  'All else on this page goes on.': ['بقیهٔ این صفحه کار می‌کند.', 'Bu sayfadaki diğer her şey çalışmaya devam ediyor.'],
  'Try again': ['تلاش دوباره', 'Tekrar dene'],
  'You have unsaved changes.': ['تغییرهای ذخیره‌نشده دارید.', 'Kaydedilmemiş değişiklikleriniz var.'],
  'Your changes are kept here.': ['تغییرهای شما همین‌جا مانده است.', 'Değişiklikleriniz burada duruyor.'],
  'Undo changes': ['برگرداندن تغییرها', 'Değişiklikleri geri al'],
})
