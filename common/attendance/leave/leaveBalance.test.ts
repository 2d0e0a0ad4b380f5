/*
 * Checks how leave is counted against a yearly allowance. Wishes go through `leaveTimeOf`, which
 * turns them into instants, and `leaveBalance` then counts these by day within a year from
 * `leaveYearAt`. Days are worked out in Berlin time, while the hourly cases are written in UTC,
 * two hours behind it in June.
 */
import { expect, test } from 'vitest'
import { leaveBalance, leaveYearAt } from '#common/attendance/leave/leaveBalance.ts'
import { leaveTimeOf } from '#common/attendance/leave/leaveRules.ts'
import { defaultWorkSchedule } from '#common/calendar/workSchedule.ts'

// `end` is the first day of the next year, so 2026-03-21 ends 1404 and already belongs to 1405.
test.each([
  ['2026-03-20', 1404, '2025-03-21', '2026-03-21'],
  ['2026-03-21', 1405, '2026-03-21', '2027-03-21'],
  ['2025-03-20', 1403, '2024-03-20', '2025-03-21'],
])('%s lies in the Persian year %s', (day, year, start, end) => {
  expect(leaveYearAt('jalali', day)).toMatchObject({ year, start, end })
})

const schedule = { ...defaultWorkSchedule('Europe/Berlin'), holidays: ['2026-01-01'] }
const year = leaveYearAt('gregorian', '2026-06-01')

// With 2 days of 540 working minutes, 90 minutes of leave leave 990: one whole day, shown as 1440,
// and 450 minutes.
test.each([
  ['a week with a weekend', 'DAILY', '2026-06-04', '2026-06-09', 4 * 1440, -2 * 1440],
  ['days of the year before, and a holiday', 'DAILY', '2025-12-30', '2026-01-02', 1440, 1440],
  ['the night in which the clocks change', 'DAILY', '2026-03-27', '2026-03-30', 2 * 1440, 0],
  ['an hour and a half', 'HOURLY', '2026-06-04T07:00:00Z', '2026-06-04T08:30:00Z', 90, 1440 + 7.5 * 60],
  ['hours on a Sunday', 'HOURLY', '2026-06-07T07:00:00Z', '2026-06-07T08:30:00Z', 0, 2 * 1440],
] as const)(
  '%s: only days of work use up the allowance',
  (_, leaveType, startDate, endDate, used_minutes, remaining_minutes) => {
    const leave = leaveTimeOf({ leaveType, startDate, endDate, timeZone: 'Europe/Berlin' })!
    expect(leaveBalance('bea@example.com', [leave], { year, schedule, days: 2 })).toMatchObject({
      used_minutes,
      remaining_minutes,
    })
  },
)

// From 9:00 to 18:00 in Berlin, if nothing else is said.
test.each([
  ['the whole day', [['07:00', '16:00']], {}, '25d'],
  ['four hours', [['07:00', '11:00']], {}, '25d 5h'],
  ['more hours than the day has', [['05:00', '20:00']], {}, '25d'],
  [
    'both halves of a day, and more',
    [
      ['05:00', '11:00'],
      ['11:00', '18:00'],
    ],
    {},
    '25d',
  ],
  ['half a night', [['19:00', '22:00']], { start_time: '22:00', end_time: '04:00' }, '25d 3h'],
  ['half a day of those who never close', [['07:00', '19:00']], { start_time: '00:00', end_time: '24:00' }, '25d 12h'],
] as const)('of 26 days, %s of leave leaves as much as people work then', (_, hours, times, left) => {
  // Overlong or split leave is capped per day: 360 and 420 minutes on one date use 540.
  const leave = hours.map(([from, to]) =>
    leaveTimeOf({
      leaveType: 'HOURLY',
      startDate: `2026-06-04T${from}:00Z`,
      endDate: `2026-06-04T${to}:00Z`,
      timeZone: 'Europe/Berlin',
    })!,
  )
  const balance = leaveBalance('bea@example.com', leave, { year, schedule: { ...schedule, ...times }, days: 26 })
  // Whole days count 1440 here, but the remainder is working time: 26 × 540 − 240 = 13800 minutes,
  // which is 25 days and 300 minutes, so "25d 5h".
  const [days, minutes] = [Math.floor(balance.remaining_minutes / 1440), balance.remaining_minutes % 1440]
  expect(`${days}d${minutes ? ` ${minutes / 60}h` : ''}`).toBe(left)
})

// A daily leave ends at the midnight after its last day, so equal dates make one day, while equal
// instants make nothing.
test.each([
  ['DAILY', '2026-06-04', '2026-06-04', true],
  ['DAILY', '2026-06-04', '2026-06-03', false],
  ['HOURLY', '2026-06-04T07:00:00Z', '2026-06-04T07:00:00Z', false],
] as const)('%s from %s to %s', (leaveType, startDate, endDate, isLeave) => {
  expect(!!leaveTimeOf({ leaveType, startDate, endDate, timeZone: 'UTC' })).toBe(isLeave)
})
