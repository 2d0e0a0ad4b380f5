import { describe, expect, test } from 'vitest'
import { addWorkdays } from '#common/calendar/addWorkdays.ts'
import type { WorkDay } from '#common/calendar/workSchedule.ts'
import type { Day } from '#common/core/days.ts'

const usual: WorkDay[] = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri']

describe('so many working days after a day, or before it', () => {
  // 4 January 2027 is a Monday.
  test.each<[Day, number, Day, (readonly string[])?, WorkDay[]?]>([
    ['2027-01-04', 0, '2027-01-04'],
    ['2027-01-04', 4, '2027-01-08'],
    ['2027-01-04', 5, '2027-01-11'],
    ['2027-01-09', 1, '2027-01-11'],
    ['2027-01-09', -1, '2027-01-08'],
    ['2027-01-04', -10, '2026-12-21'],
    ['2027-01-04', 10, '2027-01-20', ['2027-01-11', '2027-01-18', '2027-01-18', '2027-01-16']],
    ['2027-01-20', -10, '2027-01-04', ['2027-01-11', '2027-01-18']],
    ['2027-01-04', 3660, '2097-02-25', [], ['Mon']],
    ['2027-01-04', 30, '2027-02-03', [], []],
  ])('%s %i: %s', (from, days, expected, holidays = [], work_days = usual) =>
    expect(addWorkdays({ work_days, holidays: [...holidays] }, from, days)).toBe(expected),
  )

  test('are found at once for a thousand rules', () => {
    const holidays = Array.from({ length: 366 }, (_, at) => `${2027 + (at % 70)}-${at < 183 ? '03' : '08'}-21`)
    const before = process.cpuUsage() // others may keep the machine busy
    for (let rule = 0; rule < 1000; rule++) addWorkdays({ work_days: ['Mon'], holidays }, '2027-01-04', 3660)
    expect(process.cpuUsage(before).user / 1000).toBeLessThan(1000)
  })
})
