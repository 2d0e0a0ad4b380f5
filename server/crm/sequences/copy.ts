import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Only a lead on which somebody still works can be enrolled.': [
    'فقط سرنخی را می‌توان پیگیری کرد که هنوز باز است.',
    'Yalnızca açık bir aday takibe eklenebilir.',
  ],
  'This lead is in this sequence already.': ['این سرنخ هم‌اکنون در این زنجیره است.', 'Bu aday zaten bu takipte.'],
  'This sequence does not fit this lead: its conditions are not met.': [
    'شرط‌های این زنجیره با این سرنخ نمی‌خواند.',
    'Bu takip bu adaya uymuyor: koşulları sağlanmıyor.',
  ],
  'A message may not have been sent.': ['شاید پیامی ارسال نشده باشد.', 'Bir mesaj gönderilmemiş olabilir.'],
  'The lead was converted.': ['سرنخ تبدیل شد.', 'Aday fırsata dönüştü.'],
  // It stands in sequences that have ended long ago.
  'The lead was disqualified.': ['سرنخ رد شد.', 'Aday elendi.'],
})
