import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Add stage': ['افزودن مرحله', 'Aşama ekle'],
  'Add territory': ['افزودن منطقه', 'Bölge ekle'],
  'Allowed next lifecycle stages': ['پس از این، به کدام مرحله‌ها می‌رود', 'Sonra hangi aşamalara geçebilir'],
  'Change lifecycle and territory': ['تغییر مرحله و منطقه', 'Aşamayı ve bölgeyi değiştir'],
  'Customer lifecycle': ['مراحل مشتری', 'Müşteri aşamaları'],
  'How far somebody is as a customer, from the first contact on.': [
    'هر مشتری از نخستین تماس تا کجا پیش رفته است.',
    'İlk görüşmeden bu yana ne kadar yakınlaştığınız, örneğin “ilgileniyor” veya “sürekli müşteri”.',
  ],
  'Lifecycle and territory': ['مرحله و منطقه', 'Aşama ve bölge'],
  'Lifecycle stage': ['مرحلهٔ مشتری', 'Müşteri aşaması'],
  'No stages yet': ['هنوز مرحله‌ای نیست', 'Henüz aşama yok'],
  'No territories yet': ['هنوز منطقه‌ای نیست', 'Henüz bölge yok'],
  'Say why, for whoever asks later.': [
    'دلیل آن را بنویسید؛ برای کسی که بعداً بپرسد.',
    'Nedenini yazın; sonra soran olursa burada okur.',
  ],
  'Reason for change': ['دلیل تغییر', 'Değişiklik nedeni'],
  'Save assignment': ['ذخیره', 'Kaydet'],
  Territories: ['منطقه‌ها', 'Bölgeler'],
  Territory: ['منطقه', 'Bölge'],
  'Then {0}': ['سپس {0}', 'Sonra {0}'],
  'These assignments are independent of lead and deal status and do not grant business-record access.': [
    'این با وضعیت سرنخ‌ها و فرصت‌ها فرق دارد و به کسی دسترسی به پرونده‌ها نمی‌دهد.',
    'Bunlar aday ve fırsatlardan ayrıdır; kimin neyi göreceğini değiştirmez.',
  ],
  'This ends before it starts.': ['پایان پیش از آغاز است.', 'Bitişi başlangıcından önce.'],
  'Parts of your market. The page of a customer says in which one they are, and who answers for them there.': [
    'بخش‌های بازار شما. منطقهٔ هر مشتری و مسئول او در آن، در صفحهٔ خود مشتری تعیین می‌شود.',
    'Satış bölgeleriniz. Müşterinin hangi bölgede olduğu ve orada ondan kimin sorumlu olduğu kendi sayfasında seçilir.',
  ],
  'Whoever configures the CRM can change these.': [
    'مدیر بخش مشتریان می‌تواند این‌ها را تغییر دهد.',
    'Bunları CRM’i yöneten kişi değiştirir.',
  ],
})
