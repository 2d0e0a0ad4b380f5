import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Add stage': ['افزودن مرحله', 'Aşama ekle'],
  'Add territory': ['افزودن قلمرو', 'Bölge ekle'],
  'Allowed next lifecycle stages': ['مرحله‌های بعدی مجاز', 'İzin verilen sonraki aşamalar'],
  'Change lifecycle and territory': ['تغییر چرخهٔ عمر و قلمرو', 'Yaşam döngüsünü ve bölgeyi değiştir'],
  'Customer lifecycle': ['چرخهٔ عمر مشتری', 'Müşteri yaşam döngüsü'],
  'How far somebody is as a customer. This does not go by the status of their leads and deals.': [
    'هر مشتری تا کجا پیش رفته است. این به وضعیت سرنخ‌ها و فرصت‌هایش وابسته نیست.',
    'Birinin müşteri olarak ne kadar ilerlediği. Adaylarının ve fırsatlarının durumuna bağlı değildir.',
  ],
  'Lifecycle and territory': ['چرخهٔ عمر و قلمرو', 'Yaşam döngüsü ve bölge'],
  'Lifecycle stage': ['مرحلهٔ چرخهٔ عمر', 'Yaşam döngüsü aşaması'],
  'No stages yet': ['هنوز مرحله‌ای نیست', 'Henüz aşama yok'],
  'No territories yet': ['هنوز قلمرویی نیست', 'Henüz bölge yok'],
  'Reason for change': ['دلیل تغییر', 'Değişiklik nedeni'],
  'Save assignment': ['ذخیرهٔ تخصیص', 'Atamayı kaydet'],
  Territories: ['قلمروها', 'Bölgeler'],
  Territory: ['قلمرو', 'Bölge'],
  'Then {0}': ['سپس {0}', 'Sonra {0}'],
  'This does not go by the status of leads and deals, and lets nobody see more of them.': [
    'این به وضعیت سرنخ‌ها و فرصت‌ها وابسته نیست و به کسی دسترسی بیشتری به آن‌ها نمی‌دهد.',
    'Bu, adayların ve fırsatların durumuna bağlı değildir ve kimsenin onlardan daha fazlasını görmesini sağlamaz.',
  ],
  'This ends before it starts.': ['پایان پیش از آغاز است.', 'Bu, başlamadan önce bitiyor.'],
  'Who answers for which customers. This lets nobody see more leads, deals or tickets.': [
    'چه کسی پاسخگوی کدام مشتریان است. این به کسی دسترسی به سرنخ‌ها، فرصت‌ها یا درخواست‌های بیشتری نمی‌دهد.',
    'Hangi müşterilerden kimin sorumlu olduğu. Kimse bununla daha fazla aday, fırsat veya talep görmez.',
  ],
  'Whoever configures the CRM can change these.': [
    'مدیران مدیریت مشتریان می‌توانند این‌ها را تغییر دهند.',
    'Bunları CRM’i yapılandıranlar değiştirebilir.',
  ],
})
