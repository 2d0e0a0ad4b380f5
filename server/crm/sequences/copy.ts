import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Only a lead on which somebody still works can be enrolled.': [
    'تنها سرنخی را می‌توان وارد کرد که هنوز کسی روی آن کار می‌کند.',
    'Yalnızca üzerinde hâlâ çalışılan bir aday eklenebilir.',
  ],
  'This lead is in this sequence already.': ['این سرنخ هم‌اکنون در این زنجیره است.', 'Bu aday zaten bu dizide.'],
  'This sequence does not fit this lead: its conditions are not met.': [
    'این زنجیره با این سرنخ جور نیست: شرط‌های آن برقرار نیست.',
    'Bu dizi bu adaya uymuyor: koşulları sağlanmıyor.',
  ],
  'A message may not have been sent.': ['شاید پیامی ارسال نشده باشد.', 'Bir mesaj gönderilmemiş olabilir.'],
  'The lead was converted.': ['سرنخ تبدیل شد.', 'Aday dönüştürüldü.'],
  'The lead was disqualified.': ['سرنخ رد شد.', 'Aday elendi.'],
})
