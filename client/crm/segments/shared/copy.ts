import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Segment audience': ['مخاطبان بخش', 'Segment hedef kitlesi'],
  'customer matches your access': ['مشتری با دسترسی شما مطابقت دارد', 'müşteri erişiminizle eşleşiyor'],
  'customers match your access': ['مشتری با دسترسی شما مطابقت دارند', 'müşteri erişiminizle eşleşiyor'],
  'The total is unknown. Review is limited to {0} customers; narrow the filters.': [
    'شمار کل نامعلوم است. بررسی به {0} مشتری محدود است؛ فیلترها را محدودتر کنید.',
    'Toplam bilinmiyor. İnceleme {0} müşteriyle sınırlı; filtreleri daraltın.',
  ],
  'This result is incomplete and is not a reviewed campaign audience.': [
    'این نتیجه کامل نیست و مخاطب بازبینی‌شدهٔ کمپین به شمار نمی‌آید.',
    'Bu sonuç eksik ve incelenmiş bir kampanya hedef kitlesi değil.',
  ],
  'No accessible customers match these filters.': [
    'هیچ مشتری در دسترسی با این فیلترها مطابقت ندارد.',
    'Erişebildiğiniz hiçbir müşteri bu filtrelerle eşleşmiyor.',
  ],
  'More customers': ['مشتریان بیشتر', 'Daha fazla müşteri'],
  'Sharing a segment gives nobody access, and is no permission to send messages.': [
    'اشتراک یک بخش به کسی دسترسی نمی‌دهد و اجازهٔ ارسال پیام نیست.',
    'Bir segmenti paylaşmak kimseye erişim vermez ve mesaj gönderme izni değildir.',
  ],
})
