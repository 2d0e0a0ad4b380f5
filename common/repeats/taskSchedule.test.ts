import { expect, test } from 'vitest'
import { type AutomationSchedule, defaultAutomationSchedule, followingRun } from '#common/automations/schedule.ts'
import type { Day } from '#common/core/days.ts'
import { taskSchedule } from '#common/repeats/taskSchedule.ts'

test.each<[string, Partial<AutomationSchedule>, Day[]]>([
  ['the 31st', { monthDays: [31] }, ['2026-12-31', '2027-01-31', '2027-02-28', '2027-03-31', '2027-04-30']],
  [
    'the 30th and the 31st',
    { monthDays: [30, 31] },
    ['2027-01-30', '2027-01-31', '2027-02-28', '2027-03-30', '2027-03-31'],
  ],
  [
    'the 30th of Persian months',
    { monthDays: [30], calendar: 'persian' },
    ['2027-01-20', '2027-02-19', '2027-03-20', '2027-04-19'],
  ],
  [
    '29 February',
    { frequency: 'YEARLY', months: [2], monthDays: [29] },
    ['2027-02-28', '2028-02-29', '2029-02-28', '2030-02-28'],
  ],
  [
    'the 31st of every quarter',
    { frequency: 'QUARTERLY', monthDays: [31] },
    ['2026-08-31', '2026-11-30', '2027-02-28', '2027-05-31'],
  ],
])('a task of %s comes on the last day of a month that lacks it, and then on its own again', (_, change, days) => {
  const [first = ''] = days
  const schedule = taskSchedule({ ...defaultAutomationSchedule('Asia/Tehran'), startDate: first, ...change })
  const found = [first]
  while (found.length < days.length) found.push(followingRun(schedule, found.at(-1)!, new Date('2026-01-01'))!.day)
  expect(found).toEqual(days)
})
