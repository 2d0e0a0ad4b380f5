import { describe, expect, test } from 'vitest'
import { describeAutomationSchedule } from '#common/automations/describeAutomationSchedule.ts'
import {
  type AutomationSchedule,
  defaultAutomationSchedule,
  dueRuns,
  nextRun,
  upcomingRuns,
} from '#common/automations/schedule.ts'
import type { WorkDay } from '#common/calendar/workSchedule.ts'

const monthly: AutomationSchedule = { ...defaultAutomationSchedule('Europe/Berlin'), startDate: '2026-01-01' }

describe('a schedule reads', () => {
  test.each<[Partial<AutomationSchedule>, string, ('en' | 'fa' | 'tr')?]>([
    [{}, 'Every month on day 1 at 09:00'],
    [{}, 'هر ۱ ماه در روز ۱ ساعت 09:00', 'fa'],
    [{}, 'Her ay 1. günde saat 09:00', 'tr'],
    [{ frequency: 'WEEKLY', interval: 2, weekdays: [5, 1] }, 'Every 2 weeks on Monday, Friday at 09:00'],
    [{ frequency: 'QUARTERLY', nthWeekday: { ordinal: -1, weekday: 5 } }, 'Every quarter on the last Friday at 09:00'],
    [
      { frequency: 'QUARTERLY', nthWeekday: { ordinal: -1, weekday: 5 }, lastDay: true },
      'Every quarter on the last day at 09:00',
    ],
    [{ frequency: 'YEARLY', months: [3, 9], monthDays: [15] }, 'Every year on day 15 of months 3, 9 at 09:00'],
    [{ frequency: 'ONCE' }, 'One time at 09:00'],
    [{ frequency: 'MINUTELY', interval: 15 }, 'هر ۱۵ دقیقه ساعت 09:00', 'fa'],
    [{ frequency: 'AFTER_COMPLETION' }, '1 day after completion at 09:00'],
    [{ frequency: 'AFTER_COMPLETION', interval: 3 }, '3 days after completion at 09:00'],
  ])('%j: %s', (change, sentence, language) =>
    expect(describeAutomationSchedule({ ...monthly, ...change }, language)).toBe(sentence),
  )
})

describe('the next days', () => {
  test.each<[Partial<AutomationSchedule>, string[]]>([
    [{ monthDays: [1, 31] }, ['2026-01-31', '2026-02-01', '2026-03-01']],
    [{ frequency: 'DAILY', interval: 10 }, ['2026-01-11', '2026-01-21', '2026-01-31']],
    [{ frequency: 'WEEKLY', interval: 2, weekdays: [1, 4] }, ['2026-01-12', '2026-01-15', '2026-01-26']],
    [{ monthDays: [30, 31], invalidDate: 'LAST' }, ['2026-01-30', '2026-01-31', '2026-02-28']],
    [
      { frequency: 'YEARLY', calendar: 'persian', months: [12], monthDays: [30], invalidDate: 'LAST' },
      ['2026-03-20', '2027-03-20', '2028-03-19'],
    ],
    [{ lastDay: true }, ['2026-01-31', '2026-02-28', '2026-03-31']],
    [{ nthWeekday: { ordinal: 2, weekday: 2 } }, ['2026-01-13', '2026-02-10', '2026-03-10']],
    [{ nthWeekday: { ordinal: -1, weekday: 5 } }, ['2026-01-30', '2026-02-27', '2026-03-27']],
    [{ frequency: 'QUARTERLY' }, ['2026-04-01', '2026-07-01', '2026-10-01']],
    [{ frequency: 'YEARLY', months: [2], monthDays: [29] }, ['2028-02-29', '2032-02-29', '2036-02-29']],
    [{ calendar: 'persian', frequency: 'YEARLY' }, ['2026-03-21', '2027-03-21', '2028-03-20']],
    [{ excludedDates: ['2026-02-01'], endDate: '2026-03-31' }, ['2026-03-01']],
    [{ frequency: 'AFTER_COMPLETION' }, []],
    [{ frequency: 'ONCE', startDate: '2026-02-03' }, ['2026-02-03']],
    [{ frequency: 'HOURLY', interval: 10, excludedDates: ['2026-01-02'] }, ['2026-01-01', '2026-01-03', '2026-01-03']],
  ])('%j: %j', (change, days) => {
    const found: string[] = []
    let after = new Date('2026-01-01T08:00:00Z') // when it happened the first time
    while (found.length < 3) {
      const next = nextRun({ ...monthly, ...change }, after)
      if (!next) break
      found.push(next.day)
      after = next.at
    }
    expect(found).toEqual(days)
  })

  test('leave out days off, or give way to the next working day', () => {
    const works = { work_days: ['Mon', 'Tue', 'Wed', 'Thu', 'Fri'] as WorkDay[], holidays: ['2026-02-02'] }
    const daysOf = (change: Partial<AutomationSchedule>) =>
      upcomingRuns({ ...monthly, ...change }, new Date('2026-01-30T12:00:00Z'), 2, works).map(({ day }) => day)
    // The first of February 2026 is a Sunday.
    expect(daysOf({ workingDay: 'NEXT' })).toEqual(['2026-02-03', '2026-03-02'])
    expect(daysOf({ workingDay: 'SKIP' })).toEqual(['2026-04-01', '2026-05-01'])
    expect(daysOf({ frequency: 'HOURLY', interval: 24, workingDay: 'SKIP' })).toEqual(['2026-02-03', '2026-02-04'])
    const moved = { ...monthly, workingDay: 'NEXT' } as const
    expect(nextRun(moved, new Date('2026-02-02T23:00:00Z'), works)?.day).toBe('2026-02-03')
  })

  test.each<[Partial<AutomationSchedule>]>([
    [{ frequency: 'HOURLY', interval: 168, startDate: '2026-01-06', workingDay: 'SKIP' }],
    [{ frequency: 'DAILY', interval: 7, startDate: '2026-01-06', workingDay: 'SKIP' }],
    [{ frequency: 'YEARLY', months: [2], monthDays: [30] }],
    [{ frequency: 'YEARLY', months: [12], monthDays: [31], calendar: 'persian' }],
  ])('are not looked for without an end where there is none: %j', change => {
    const works = { work_days: ['Mon', 'Wed'] as WorkDay[], holidays: [] }
    const endless = { ...monthly, ...change, endDate: '9999-12-31' }
    const before = process.cpuUsage()
    expect(upcomingRuns(endless, new Date('2026-01-07T12:00:00Z'), 1, works)).toEqual([])
    expect(process.cpuUsage(before).user / 1000).toBeLessThan(1500) // others may keep the machine busy
  })

  test('end after as many as were wanted, with those that have been', () => {
    const daily = { ...monthly, frequency: 'DAILY', count: 4 } as const
    const had = { runs: 2, last: '2026-01-02' }
    const days = upcomingRuns(daily, new Date('2026-01-02T12:00:00Z'), 9, undefined, had).map(({ day }) => day)
    expect(days).toEqual(['2026-01-03', '2026-01-04'])
  })

  test('go by the time that has passed where something comes several times a day', () => {
    const often = { ...monthly, frequency: 'MINUTELY', interval: 45, count: 3 } as const
    const at = (after: string, runs: number) =>
      upcomingRuns(often, new Date(after), 9, undefined, { runs }).map(({ at }) => at.toISOString().slice(11, 16))
    expect(at('2025-12-31T00:00:00Z', 0)).toEqual(['08:00', '08:45', '09:30'])
    expect(at('2026-01-01T08:45:00Z', 2)).toEqual(['09:30'])
    expect(at('2026-01-01T10:00:00Z', 3)).toEqual([])
  })

  test('begin at their time where they are read, also when the clocks change', () => {
    const daily = { ...monthly, frequency: 'DAILY' } as const
    const at = (after: string) => nextRun(daily, new Date(after))?.at.toISOString()
    expect(at('2026-01-05T07:59:00Z')).toBe('2026-01-05T08:00:00.000Z')
    expect(at('2026-03-28T08:00:00Z')).toBe('2026-03-29T07:00:00.000Z')
  })
})

describe('when clocks change, a time is', () => {
  // Berlin: 02:30 is left out on 29 March, and comes twice on 25 October. New York: on 8 March and, 01:30, on 1 November.
  test.each<[string, string, string, Record<'compatible' | 'earlier' | 'later', string>]>([
    ['Europe/Berlin', '2026-03-29', '02:30', { compatible: '01:30', earlier: '00:30', later: '01:30' }],
    ['Europe/Berlin', '2026-10-25', '02:30', { compatible: '00:30', earlier: '00:30', later: '01:30' }],
    ['America/New_York', '2026-03-08', '02:30', { compatible: '07:30', earlier: '06:30', later: '07:30' }],
    ['America/New_York', '2026-11-01', '01:30', { compatible: '05:30', earlier: '05:30', later: '06:30' }],
    ['Europe/Berlin', '2026-03-29', '09:00', { compatible: '07:00', earlier: '07:00', later: '07:00' }],
    ['Europe/Berlin', '2026-10-25', '01:30', { compatible: '23:30', earlier: '23:30', later: '23:30' }],
  ])('%s %s %s: %j', (timezone, startDate, time, expected) => {
    const at = (disambiguation?: 'compatible' | 'earlier' | 'later') => {
      const once = { ...monthly, frequency: 'ONCE', timezone, startDate, time, disambiguation } as const
      return upcomingRuns(once, new Date('2026-01-01'), 1)[0]?.at.toISOString().slice(11, 16)
    }
    expect({ compatible: at('compatible'), earlier: at('earlier'), later: at('later') }).toEqual(expected)
    expect(at()).toBe(expected.compatible)
  })
})

test('a holiday that is entered after a run was planned moves that run to the next working day, and it runs once', () => {
  const works = { work_days: ['Mon', 'Tue', 'Wed', 'Thu', 'Fri'] as WorkDay[], holidays: ['2026-01-02'] }
  const runsOf = (change: Partial<AutomationSchedule>) => {
    const schedule = { ...monthly, frequency: 'DAILY', workingDay: 'NEXT', ...change } as const
    const runs: string[] = []
    // As the server does it: what is due starts, and the next one is planned.
    let planned: Date | undefined = new Date('2026-01-02T08:00Z') // a Friday
    const before = schedule.startDate < '2026-01-02' ? 1 : 0
    while (planned && runs.length < 4) {
      const had = { runs: before + runs.length }
      runs.push(...dueRuns(schedule, planned, planned, works, had).map(at => at.toISOString().slice(8, 13)))
      planned = upcomingRuns(schedule, planned, 1, works, { runs: before + runs.length })[0]?.at
    }
    return runs
  }
  expect(runsOf({ frequency: 'ONCE', startDate: '2026-01-02' })).toEqual(['05T08'])
  expect(runsOf({ frequency: 'WEEKLY', weekdays: [5], count: 1, startDate: '2026-01-02' })).toEqual(['05T08'])
  // Thursday, and Monday for three days and itself.
  expect(runsOf({ count: 3 })).toEqual(['05T08', '06T08'])
  expect(runsOf({ count: 3, workingDay: 'SKIP' })).toEqual(['05T08', '06T08'])
  // What comes several times a day gives way to no other.
  expect(runsOf({ frequency: 'HOURLY', interval: 24, count: 3 })).toEqual(['02T08', '03T08'])
})

describe('after an outage', () => {
  const works = { work_days: ['Mon', 'Tue', 'Wed', 'Thu', 'Fri'] as WorkDay[], holidays: [] }
  // From Thursday, 1 January, to Sunday, 4 January.
  test.each<[Partial<AutomationSchedule>, string, string[]]>([
    [{}, '04T12:00', ['04T08:00']],
    [{ misfire: 'ALL' }, '04T12:00', ['01T08:00', '02T08:00', '03T08:00', '04T08:00']],
    [{ misfire: 'ALL', maxCatchUp: 2 }, '04T12:00', ['03T08:00', '04T08:00']],
    [{ misfire: 'ALL', count: 2 }, '04T12:00', ['01T08:00', '02T08:00']],
    [{ misfire: 'ALL', workingDay: 'SKIP' }, '04T12:00', ['01T08:00', '02T08:00']],
    [{ misfire: 'SKIP' }, '04T12:00', []],
    [{ misfire: 'SKIP' }, '04T08:01', ['04T08:00']],
    [{ misfire: 'SKIP' }, '01T08:01', ['01T08:00']],
    [{ frequency: 'MINUTELY', workingDay: 'SKIP' }, '04T12:00', ['02T22:59']],
    [{ frequency: 'HOURLY', misfire: 'ALL', maxCatchUp: 3 }, '04T12:30', ['04T10:00', '04T11:00', '04T12:00']],
    [{ frequency: 'HOURLY', misfire: 'ALL', count: 2 }, '04T12:30', ['01T08:00', '01T09:00']],
    [{ frequency: 'ONCE' }, '04T12:00', ['01T08:00']],
  ])('%j at %s: %j', (change, now, expected) => {
    const schedule = { ...monthly, frequency: 'DAILY', ...change } as const
    const due = dueRuns(schedule, new Date('2026-01-01T08:00Z'), new Date(`2026-01-${now}Z`), works)
    expect(due.map(at => at.toISOString().slice(8, 16))).toEqual(expected)
  })
})
