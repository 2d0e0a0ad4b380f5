import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Your meeting link is ready': ['پیوند جلسه آماده است', 'Toplantı bağlantınız hazır'],
  'Meeting link': ['لینک جلسه', 'Toplantı bağlantısı'],
  'Send it to everybody who is to join.': [
    'آن را برای همه کسانی که باید بپیوندند بفرستید.',
    'Katılacak herkese gönderin.',
  ],
  'Start meeting': ['شروع جلسه', 'Toplantıyı başlat'],
  'Save for my calendar': ['ذخیره برای تقویم من', 'Takvimim için kaydet'],
  'The meeting was not saved': ['جلسه ذخیره نشد', 'Toplantı kaydedilmedi'],

  Repeat: ['تکرار', 'Tekrar'],
  'Repeat every': ['تکرار هر', 'Tekrar aralığı'],
  Period: ['بازه', 'Dönem'],
  days: ['روز', 'gün', 'after a number'],
  weeks: ['هفته', 'hafta', 'after a number'],
  months: ['ماه', 'ay', 'after a number'],
  years: ['سال', 'yıl', 'after a number'],
  'Repeat on': ['تکرار در', 'Tekrar günleri'],
  Ends: ['پایان', 'Bitiş'],
  Never: ['هرگز', 'Hiçbir zaman'],
  'On a day': ['در یک روز', 'Bir günde'],
  'After a number of times': ['پس از چند بار', 'Birkaç kez sonra'],
  'Last day': ['آخرین روز', 'Son gün'],
  'How many times': ['چند بار', 'Kaç kez'],
  'All meetings of the series have the same link.': [
    'همه جلسه‌های این مجموعه یک پیوند دارند.',
    'Serinin tüm toplantıları aynı bağlantıyı kullanır.',
  ],
})
