import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Sprint: ['اسپرینت', 'Sprint'],
  'Its dates lie outside the sprint.': ['تاریخ‌هایش بیرون از اسپرینت است.', 'Tarihleri sprintin dışında.'],
})
