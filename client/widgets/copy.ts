import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { textIn } = defineCopy({
  'Today & Overdue': ['امروز و عقب‌افتاده', 'Bugün ve Gecikenler', 'a system widget'],
  'Next Meetings': ['جلسه‌های پیش رو', 'Sonraki Toplantılar'],
  'Quick Actions': ['دسترسی سریع', 'Hızlı İşlemler'],
  '{0} overdue': ['{0} عقب‌افتاده', '{0} Geciken', 'a system widget'],
  overdue: ['عقب‌افتاده', 'Geciken', 'a system widget'],
  'Next meeting · {0}': ['جلسهٔ بعدی · {0}', 'Sonraki toplantı · {0}'],
  'Meetings today': ['جلسه‌های امروز', 'Bugünkü toplantılar'],
  'Meetings today · {0}': ['جلسه‌های امروز · {0}', 'Bugünkü toplantılar · {0}'],
  'No upcoming meetings': ['جلسهٔ پیش رو ندارید', 'Yaklaşan toplantı yok'],
  Unread: ['خوانده‌نشده', 'Okunmamış'],
  'You’re caught up': ['پیام نخوانده‌ای ندارید', 'Okunmamış öğe yok'],
  'Open Ririda to refresh': ['برای تازه‌سازی ریریدا را باز کنید', 'Güncellemek için Ririda’yu açın'],
  'Unavailable in this workspace': ['در این فضای کاری در دسترس نیست', 'Bu çalışma alanında kullanılamıyor'],
  'As of {0}': ['تا ساعت {0}', 'Son güncelleme {0}'],
  'Open Ririda': ['باز کردن ریریدا', 'Ririda’yu aç', 'a system widget'],
  'My Tasks': ['کارهای من', 'Görevlerim', 'a system widget'],
  Calendar: ['تقویم', 'Takvim'],
  'New task': ['کار جدید', 'Yeni görev', 'a system widget'],
})
