/*
 * Checks the start of a month, steps between months and the first week, in both calendars.
 */
import { expect, test } from 'vitest'
import { addMonths, type CalendarSystem, dayFormat, monthStart, monthWeeks } from '#client/ui/kit/monthGrid.ts'

// `first` holds only the beginning of the first week. February 2024 starts on a Thursday, so
// Monday to Wednesday are null.
test.each<[CalendarSystem, string, { start: string; next: string; first: (string | null)[]; title: string }]>([
  // The first of Dey 1404 is a Monday.
  [
    'jalali',
    '2025-12-25',
    { start: '2025-12-22', next: '2026-01-21', first: [null, null, '2025-12-22'], title: 'Dey 1404' },
  ],
  // Esfand of the leap year 1403 has 30 days.
  [
    'jalali',
    '2025-03-20',
    { start: '2025-02-19', next: '2025-03-21', first: [null, null, null], title: 'Esfand 1403' },
  ],
  [
    'gregorian',
    '2024-02-29',
    { start: '2024-02-01', next: '2024-03-01', first: [null, null, null], title: 'February 2024' },
  ],
  [
    'gregorian',
    '2025-12-31',
    { start: '2025-12-01', next: '2026-01-01', first: ['2025-12-01'], title: 'December 2025' },
  ],
])('in the %s calendar, %s lies in a month that begins and ends right', (system, day, month) => {
  expect(monthStart(day, system)).toBe(month.start)
  // Counts from the start of the month, not from the day: 2024-02-01 and 31 days is 2024-03-03,
  // whose month starts on 2024-03-01.
  expect(addMonths(day, 1, system)).toBe(month.next)
  expect(addMonths(month.next, -1, system)).toBe(month.start)
  expect(monthWeeks(day, system)[0]!.slice(0, month.first.length)).toEqual(month.first)
  expect(
    `${dayFormat('en', system, { month: 'long' })(day)} ${dayFormat('en', system, { year: 'numeric' })(day)}`,
  ).toBe(month.title)
})
