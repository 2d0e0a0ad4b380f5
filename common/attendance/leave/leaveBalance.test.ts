import { expect, test } from 'vitest'
import { leaveBalance, leaveYearAt } from '#common/attendance/leave/leaveBalance.ts'
import { leaveTimeOf } from '#common/attendance/leave/leaveRules.ts'
import { defaultWorkSchedule } from '#common/calendar/workSchedule.ts'

test.each([
  ['2026-03-20', 1404, '2025-03-21', '2026-03-21'],
  ['2026-03-21', 1405, '2026-03-21', '2027-03-21'],
  ['2025-03-20', 1403, '2024-03-20', '2025-03-21'],
])('%s lies in the Persian year %s', (day, year, start, end) => {
  expect(leaveYearAt('jalali', day)).toMatchObject({ year, start, end })
})

const schedule = { ...defaultWorkSchedule('Europe/Berlin'), holidays: ['2026-01-01'] }
const year = leaveYearAt('gregorian', '2026-06-01')

test.each([
  ['a week with a weekend', 'DAILY', '2026-06-04', '2026-06-09', 4 * 1440],
  ['days of the year before, and a holiday', 'DAILY', '2025-12-30', '2026-01-02', 1440],
  ['the night in which the clocks change', 'DAILY', '2026-03-27', '2026-03-30', 2 * 1440],
  ['an hour and a half', 'HOURLY', '2026-06-04T07:00:00Z', '2026-06-04T08:30:00Z', 90],
  ['hours on a Sunday', 'HOURLY', '2026-06-07T07:00:00Z', '2026-06-07T08:30:00Z', 0],
] as const)('%s: only days of work use up the allowance', (_, leaveType, startDate, endDate, used_minutes) => {
  const leave = leaveTimeOf({ leaveType, startDate, endDate, timeZone: 'Europe/Berlin' })!
  expect(leaveBalance('bea@example.com', [leave], { year, schedule, days: 2 })).toMatchObject({
    used_minutes,
    remaining_minutes: 2 * 1440 - used_minutes,
  })
})

test.each([
  ['DAILY', '2026-06-04', '2026-06-04', true],
  ['DAILY', '2026-06-04', '2026-06-03', false],
  ['HOURLY', '2026-06-04T07:00:00Z', '2026-06-04T07:00:00Z', false],
] as const)('%s from %s to %s', (leaveType, startDate, endDate, isLeave) => {
  expect(!!leaveTimeOf({ leaveType, startDate, endDate, timeZone: 'UTC' })).toBe(isLeave)
})
