import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'The message is empty.': ['پیام خالی است.', 'Mesaj boş.'],
})
