import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'This stage or territory is not offered any more. Choose another one.': [
    'این مرحله یا منطقه دیگر استفاده نمی‌شود. یکی دیگر انتخاب کنید.',
    'Bu aşama veya bölge artık kullanılmıyor. Başka birini seçin.',
  ],
  'No customer comes there from “{0}”. Whoever configures the CRM can still do it.': [
    'مشتری از «{0}» به این مرحله نمی‌رود. فقط مدیر بخش مشتریان می‌تواند این کار را بکند.',
    '“{0}” aşamasındaki bir müşteri doğrudan oraya geçemez. CRM’i yöneten kişi geçirebilir.',
  ],
})
