import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'This stage or territory is not offered any more. Choose another one.': [
    'این مرحله یا قلمرو دیگر عرضه نمی‌شود. یکی دیگر انتخاب کنید.',
    'Bu aşama veya bölge artık sunulmuyor. Başka birini seçin.',
  ],
  'No customer comes there from “{0}”. Whoever configures the CRM can still do it.': [
    'هیچ مشتری‌ای از «{0}» به آنجا نمی‌رود. مدیران مدیریت مشتریان همچنان می‌توانند این کار را بکنند.',
    'Hiçbir müşteri “{0}” aşamasından oraya geçmez. CRM’i yapılandıranlar yine de yapabilir.',
  ],
})
