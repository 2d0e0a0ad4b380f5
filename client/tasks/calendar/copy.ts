import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Calendar: ['تقویم', 'Takvim'],
  'End time': ['ساعت پایان', 'Bitiş saati'],
  'The end must be after the start.': ['پایان باید پس از شروع باشد.', 'Bitiş, başlangıçtan sonra olmalıdır.'],
  'Put into the calendar': ['گذاشتن در تقویم', 'Takvime ekle'],
  'Take out of the calendar': ['برداشتن از تقویم', 'Takvimden çıkar'],
})
