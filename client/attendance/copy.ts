import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  Attendance: ['حضور و غیاب', 'Katılım'],
})
