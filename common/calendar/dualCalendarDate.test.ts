import { expect, test } from 'vitest'
import { formatDualCalendarDate } from '#common/calendar/dualCalendarDate.ts'

test('a day is written in both calendars, and what is no day as the caller says', () => {
  const format = (day: string) => formatDualCalendarDate(day).replace(/[\u2068\u2069]/g, '')
  expect(format('2026-12-30')).toBe('30 December 2026 / ۰۹ دی ۱۴۰۵')
  expect(format('2026-03-21T22:30:00Z')).toBe('21 March 2026 / ۰۱ فروردین ۱۴۰۵')
  for (const value of [null, '', 'soon']) expect(formatDualCalendarDate(value, '—')).toBe('—')
})
