import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Reserve: ['رزرو کردن', 'Rezerve et'],
  'Outside working hours': ['بیرون از ساعت کاری', 'Mesai dışında da'],
  'Find a shared time': ['یافتن وقت مشترک', 'Ortak zaman bul'],
  'No free time in the next month.': ['در یک ماه آینده وقت آزادی نیست.', 'Önümüzdeki ay boş zaman yok.'],
  Free: ['آزاد', 'Boş', 'time'],
  'Their booking link': ['لینک رزرو آن‌ها', 'Onların randevu bağlantısı'],
  Find: ['پیدا کردن', 'Bul'],
  'Book {0}': ['رزرو {0}', '{0} için randevu al'],
  'You have no time in common there.': ['آنجا وقت مشترکی ندارید.', 'Orada ortak bir zamanınız yok.'],
})
