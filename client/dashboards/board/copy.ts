import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Clock: ['ساعت', 'Saat'],
  'My Tasks': ['تسک‌های من', 'Görevlerim'],
  Inbox: ['صندوق ورودی', 'Gelen Kutusu'],
  Decisions: ['تصمیم‌ها', 'Kararlar'],
  Chat: ['گفتگو', 'Sohbet'],
  Replies: ['پاسخ‌ها', 'Yanıtlar'],
  'Next meeting': ['جلسهٔ بعدی', 'Sonraki toplantı'],
  'Upcoming meetings': ['جلسه‌های پیش رو', 'Yaklaşan toplantılar'],
  'Free time': ['وقت آزاد', 'Boş zaman'],
  Chart: ['نمودار', 'Grafik', 'of figures'],
  Report: ['گزارش', 'Rapor'],

  'Open {0}': ['باز کردن {0}', '{0} öğesini aç'],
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
