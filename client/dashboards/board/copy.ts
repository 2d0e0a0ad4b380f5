import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Clock: ['ساعت', 'Saat'],
  'My Tasks': ['تسک‌های من', 'Görevlerim'],
  Decisions: ['تصمیم‌ها', 'Kararlar'],
  Replies: ['پاسخ‌ها', 'Yanıtlar'],
  'Next meeting': ['جلسهٔ بعدی', 'Sonraki toplantı'],
  'Upcoming meetings': ['جلسه‌های پیش رو', 'Yaklaşan toplantılar'],
  'Free time': ['وقت آزاد', 'Boş zaman'],
  Chart: ['نمودار', 'Grafik', 'of figures'],
  Report: ['گزارش', 'Rapor'],

  'Clock face': ['نمای ساعت', 'Saat görünümü'],
  Hands: ['عقربه‌ای', 'Akrep ve yelkovan'],
  Digits: ['رقمی', 'Rakamlar', 'a clock face'],
  'Day and night': ['روز و شب', 'Gece ve gündüz'],
  Clocks: ['ساعت‌ها', 'Saatler'],
  'Add clock': ['افزودن ساعت', 'Saat ekle'],

  Widgets: ['ویجت‌ها', 'Bileşenler'],
  'Move · {0}': ['جابه‌جایی · {0}', 'Taşı · {0}'],
  'Edit · {0}': ['ویرایش · {0}', 'Düzenle · {0}'],
  'Resize · {0}': ['تغییر اندازه · {0}', 'Boyutlandır · {0}'],
  'Remove · {0}': ['برداشتن · {0}', 'Kaldır · {0}'],
  'A third': ['یک‌سوم', 'Üçte bir'],
  Half: ['نیمه', 'Yarım'],
  'Full width': ['تمام پهنا', 'Tam genişlik'],
  Low: ['کوتاه', 'Alçak', 'a height'],
  Medium: ['متوسط', 'Orta'],
  High: ['بلند', 'Yüksek', 'a height'],
})
