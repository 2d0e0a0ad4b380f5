import { expect, test } from 'vitest'
import { formatLeaveRemaining } from '#client/attendance/leave/formatLeaveRemaining.ts'

test.each([
  [1565, 'en', '1d 2h 5m'],
  [-90, 'en', '−1h 30m'],
  [0, 'en', '0m'],
  [0, 'fa', '۰ دقیقه'],
  [1500, 'fa', '۱ روز، ۱ ساعت'],
  [1501, 'tr', '1 gün, 1 saat, 1 dk'],
] as const)('%s minutes in %s', (remaining_minutes, language, text) => {
  expect(formatLeaveRemaining({ remaining_minutes }, language)).toBe(text)
})
