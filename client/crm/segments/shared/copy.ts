import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Segment audience': ['مشتریان گروه', 'Segmentteki müşteriler'],
  'customer matches your access': ['مشتری', 'müşteri'],
  'customers match your access': ['مشتری', 'müşteri'],
  'The total is unknown. Review is limited to {0} customers; narrow the filters.': [
    'تعداد کل معلوم نیست. فقط {0} مشتری بررسی می‌شود؛ فیلترهای بیشتری بگذارید.',
    'Toplam bilinmiyor, en fazla {0} müşteri gösterilir. Filtreleri daraltın.',
  ],
  'This result is incomplete and is not a reviewed campaign audience.': [
    'این فهرست کامل نیست و برای کمپین به کار نمی‌رود.',
    'Liste eksik, bu haliyle kampanya için kullanılamaz.',
  ],
  'No accessible customers match these filters.': ['مشتری‌ای پیدا نشد.', 'Bu filtrelere uyan müşteri yok.'],
  'More customers': ['مشتریان بیشتر', 'Daha fazla müşteri'],
  'Sharing a segment gives nobody access, and is no permission to send messages.': [
    'با اشتراک گروه، کسی به مشتریان دسترسی نمی‌گیرد و اجازهٔ ارسال پیام هم نمی‌گیرد.',
    'Bir segmenti paylaşmak kimseye yeni müşteri göstermez ve mesaj gönderme izni vermez.',
  ],
})
