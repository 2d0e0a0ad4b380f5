import { expect, test } from 'vitest'
import { type CalendarSystem, createCalendarPeriods } from '#common/calendar/calendarPeriods.ts'

test.each<[CalendarSystem, string, { start: string; next: string; grid: string[]; days: number; title: string }]>([
  // The first of Dey 1404 is a Monday.
  [
    'jalali',
    '2025-12-25',
    { start: '2025-12-22', next: '2026-01-21', grid: ['2025-12-20', '2026-01-23'], days: 35, title: 'Dey 1404' },
  ],
  // Esfand of the leap year 1403 has 30 days.
  [
    'jalali',
    '2025-03-20',
    { start: '2025-02-19', next: '2025-03-21', grid: ['2025-02-15', '2025-03-21'], days: 35, title: 'Esfand 1403' },
  ],
  [
    'gregorian',
    '2024-02-15',
    { start: '2024-02-01', next: '2024-03-01', grid: ['2024-01-29', '2024-03-03'], days: 35, title: 'February 2024' },
  ],
  [
    'gregorian',
    '2025-12-31',
    { start: '2025-12-01', next: '2026-01-01', grid: ['2025-12-01', '2026-01-04'], days: 35, title: 'December 2025' },
  ],
])('in the %s calendar, %s lies in a month that begins and ends right', (system, day, month) => {
  const periods = createCalendarPeriods('en', system)
  expect(periods.visibleMonth(day)).toEqual({ start: month.start, end: month.next })
  expect(periods.shiftMonth(month.next, -1)).toBe(month.start)
  const days = periods.gridDays(day)
  expect([days[0], days.at(-1), days.length]).toEqual([...month.grid, month.days])
  expect(periods.monthYear(day)).toBe(month.title)
})

test('a year has its own twelve months, also for those who read Persian digits', () => {
  const gregorian = createCalendarPeriods('tr', 'gregorian')
  expect(gregorian.yearMonths('2024-02-15').map(day => day.slice(5))).toEqual(
    Array.from({ length: 12 }, (_, month) => `${String(month + 1).padStart(2, '0')}-01`),
  )
  expect(gregorian.shiftMonth('2024-02-15', -13)).toBe('2023-01-01')
  const persian = createCalendarPeriods('fa', 'jalali')
  const months = persian.yearMonths('2025-03-20')
  expect(months.map(persian.monthYear).filter((_, at) => at % 11 === 0)).toEqual(['فروردین ۱۴۰۳', 'اسفند ۱۴۰۳'])
  expect(months[0]).toBe('2024-03-20')
})

test('weeks begin as people expect, and spans are written once', () => {
  const [english, persian] = [createCalendarPeriods('en', 'gregorian'), createCalendarPeriods('fa', 'jalali')]
  expect(english.weekdays.join(' ')).toBe('Mon Tue Wed Thu Fri Sat Sun')
  expect(persian.weekdays[0]).toBe('شنبه')
  expect(english.weekStart('2025-12-28')).toBe('2025-12-22')
  expect(persian.weekStart('2025-12-26')).toBe('2025-12-20')
  expect(createCalendarPeriods('en', 'jalali').range('2025-12-18', '2025-12-24')).toMatch(/^27 Azar\s–\s3 Dey 1404$/)
  expect(persian.range('2025-12-22', '2025-12-28')).toBe('۱ تا ۷ دی ۱۴۰۴')
})
