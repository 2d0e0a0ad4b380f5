import { expect, test } from 'vitest'
import { formatTrackedDuration, sayAge, sayDuration, sayInSigns, sayShortly } from '#common/core/text/durations.ts'

test.each([
  [sayDuration(65, 'en'), '1 hour 5 minutes'],
  [sayDuration(0, 'en'), '0 minutes'],
  [sayDuration(59.6, 'en'), '1 hour'],
  [sayDuration(2880, 'tr'), '48 saat'],
  [sayDuration(2885, 'fa', { withDays: true }), '۲ روز و ۵ دقیقه'],
  [sayShortly(90, 'en'), '1 hr 30 min'],
  [sayInSigns(1565, 'en', { withDays: true }), '1d 2h 5m'],
  [formatTrackedDuration(7259, 'en'), '2h 0m'],
  [formatTrackedDuration(7259, 'fa'), '۲ ساعت'],
  [sayAge(59, 'tr'), '59 dk'],
  [sayAge(119, 'fa'), '۱ ساعت'],
])('%s', (text, expected) => {
  expect(text).toBe(expected)
})
