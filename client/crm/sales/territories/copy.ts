import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Add stage': ['افزودن مرحله', 'Aşama ekle'],
  'Add territory': ['افزودن قلمرو', 'Bölge ekle'],
  'Allowed next lifecycle stages': ['مرحله‌های بعدی مجاز', 'İzin verilen sonraki aşamalar'],
  'Change lifecycle and territory': ['تغییر چرخهٔ عمر و قلمرو', 'Yaşam döngüsünü ve bölgeyi değiştir'],
  'Customer lifecycle': ['چرخهٔ عمر مشتری', 'Müşteri yaşam döngüsü'],
  'How far somebody is as a customer, from the first contact on.': [
    'هر مشتری از نخستین تماس تا کجا پیش رفته است.',
    'Birinin ilk temastan bu yana müşteri olarak ne kadar ilerlediği.',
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
  'These assignments are independent of lead and deal status and do not grant business-record access.': [
    'این تخصیص‌ها به وضعیت سرنخ‌ها و فرصت‌ها وابسته نیستند و به کسی دسترسی به پرونده‌ها نمی‌دهند.',
    'Bu atamalar aday ve fırsat durumundan bağımsızdır ve iş kayıtlarına erişim vermez.',
  ],
  'This ends before it starts.': ['پایان پیش از آغاز است.', 'Bu, başlamadan önce bitiyor.'],
  'Parts of your market, for each of which somebody answers.': [
    'بخش‌هایی از بازار شما که هر کدام مسئولی دارد.',
    'Pazarınızın, her birinden birinin sorumlu olduğu bölümleri.',
  ],
  'Whoever configures the CRM can change these.': [
    'مدیران مدیریت مشتریان می‌توانند این‌ها را تغییر دهند.',
    'Bunları CRM’i yapılandıranlar değiştirebilir.',
  ],
})
