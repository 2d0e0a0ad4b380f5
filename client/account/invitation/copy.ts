import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Invitations: ['دعوت‌ها', 'Davetler'],
  Join: ['پیوستن', 'Katıl'],
  'Open workspace': ['باز کردن ورکاسپیس', 'Çalışma alanını aç'],
  'The invitation could not be accepted.': ['دعوت پذیرفته نشد.', 'Davet kabul edilemedi.'],
})
