/*
 * Registers the Persian and then the Turkish wording of each refusal about times, keyed by its
 * exact English text.
 */
import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'A day has 24 hours.': ['شبانه‌روز ۲۴ ساعت است.', 'Bir gün 24 saattir.'],
  'The end must be after the start.': ['پایان باید پس از شروع باشد.', 'Bitiş, başlangıçtan sonra olmalıdır.'],
  'Time can only be logged once it is over.': [
    'زمان را تنها پس از پایان آن می‌توان ثبت کرد.',
    'Süre ancak bittikten sonra kaydedilebilir.',
  ],
})
