/*
 * Checks the arithmetic of working time against schedules, weekly calendars and the shifts and
 * leave of one person. Most cases go both ways: `afterWorkTime` must arrive at the due instant,
 * and `workTimeBetween` must count the same hours back. Instants are given in UTC, while opening
 * hours are meant in the zone of the schedule, so the expected values contain the offset.
 */
import { expect, test } from 'vitest'
import { defaultWorkSchedule } from '#common/calendar/workSchedule.ts'
import { afterWorkTime, isWorkTime, type WorkCalendar, workTimeBetween } from '#common/calendar/workTime.ts'

const hour = 3_600_000
const office = defaultWorkSchedule('UTC') // Monday to Friday, 09:00 to 18:00

// Over the weekend, Friday 17:00 leaves one hour until 18:00, and the second runs on Monday from
// 09:00 to 10:00. Tehran opens at 05:30 UTC, so one hour ends at 06:30. The shift over midnight
// still has an hour from the day before, which is found because the search for periods starts one
// day early.
test.for([
  ['within a day', {}, '2026-03-02T10:00Z', 4, '2026-03-02T14:00Z'],
  ['until the very end of a day', {}, '2026-03-02T10:00Z', 8, '2026-03-02T18:00Z'],
  ['over a weekend', {}, '2026-03-06T17:00Z', 2, '2026-03-09T10:00Z'],
  ['from a night on', {}, '2026-03-02T22:00Z', 1, '2026-03-03T10:00Z'],
  ['over a holiday', { holidays: ['2026-03-03'] }, '2026-03-02T17:00Z', 2, '2026-03-04T10:00Z'],
  ['in another zone', { timezone: 'Asia/Tehran' }, '2026-03-02T00:00Z', 1, '2026-03-02T06:30Z'],
  ['in a shift over midnight', { start_time: '22:00', end_time: '06:00' }, '2026-03-03T05:00Z', 2, '2026-03-03T23:00Z'],
  ['on whole days', { start_time: '00:00', end_time: '24:00' }, '2026-03-02T20:00Z', 6, '2026-03-03T02:00Z'],
  // On this Sunday the clocks of Berlin go from 02:00 to 03:00.
  [
    'through a change of the clocks',
    { timezone: 'Europe/Berlin', work_days: ['Sun' as const], start_time: '00:00', end_time: '24:00' },
    '2026-03-29T00:00Z',
    3,
    '2026-03-29T03:00Z',
  ],
] as const)('working time %s', ([, change, from, hours, due]) => {
  // The lists are copied because `as const` makes them readonly, which a `WorkSchedule` does not
  // accept.
  const schedule = {
    ...office,
    ...change,
    work_days: [...('work_days' in change ? change.work_days : office.work_days)],
  }
  const wanted = { ...schedule, holidays: [...schedule.holidays] }
  expect(afterWorkTime(wanted, new Date(from), hours * hour)).toEqual(new Date(due))
  expect(workTimeBetween(wanted, new Date(from), new Date(due))).toBe(hours * hour)
})

/**
 * The 9th is a Monday without work, yet the night from Sunday the 8th runs on into it until 06:00,
 * as it belongs to the day on which it begins. The 11th is a Wednesday, free but for its
 * exception.
 */
const weekly: WorkCalendar = {
  version: 1,
  mode: 'WEEKLY',
  timezone: 'Europe/Berlin',
  weekly: [
    { day: 1, start: '09:00', end: '17:00' },
    { day: 2, start: '10:00', end: '12:00' },
    { day: 7, start: '22:00', end: '06:00' },
  ],
  exceptions: [
    { date: '2026-03-09', hours: null },
    { date: '2026-03-11', hours: { start: '08:00', end: '10:00' } },
  ],
}
const always: WorkCalendar = { mode: 'ALWAYS', timezone: 'Europe/Berlin' }

// Berlin is an hour ahead of UTC, and two from the 29th of March on.
test.for([
  ['of each day', weekly, '2026-03-02T15:30Z', 1, '2026-03-03T09:30Z'],
  ['of a night that begins on a Sunday', weekly, '2026-03-08T12:00Z', 8, '2026-03-09T05:00Z'],
  ['around a free day, and on one that is worked by exception', weekly, '2026-03-09T06:00Z', 3, '2026-03-11T08:00Z'],
  ['of a night in which an hour is left out', weekly, '2026-03-29T12:00Z', 8, '2026-03-30T04:00Z'],
  ['that never end', always, '2026-03-28T12:00Z', 48, '2026-03-30T12:00Z'],
] as const)('working time goes by the hours %s', ([, calendar, from, hours, due]) => {
  // Around the free Monday, three hours are two on Tuesday from 10:00 to 12:00 and one on
  // Wednesday from 08:00, which ends at 09:00 in Berlin or 08:00 UTC.
  expect(afterWorkTime(calendar, new Date(from), hours * hour)).toEqual(new Date(due))
  expect(workTimeBetween(calendar, new Date(from), new Date(due))).toBe(hours * hour)
})

test('knows when nobody works', () => {
  const at = (instant: string) => isWorkTime(office, new Date(instant))
  // The start of a period belongs to it and its end does not: at 18:00 the next period is that of
  // the following day.
  expect([at('2026-03-02T09:00Z'), at('2026-03-02T18:00Z'), at('2026-03-01T12:00Z')]).toEqual([true, false, false])
  // The search gives up after `MOST_WORK_DAYS`, so this ends without an answer instead of running
  // on.
  expect(afterWorkTime({ ...office, work_days: [] }, new Date(), hour)).toBeUndefined()
})

test('of a calendar in which nobody works, no more days are looked at than are asked for', () => {
  let days = 0
  const closed = {
    ...weekly,
    weekly: [],
    // Read once for each day that is looked at, which makes it a counter of days. Here these are
    // the 1st and the 2nd of March; without the limit that `workTimeBetween` passes on, it would
    // be 800.
    get exceptions() {
      days++
      return []
    },
  }
  expect(workTimeBetween(closed, new Date('2026-03-02T10:00Z'), new Date('2026-03-02T11:00Z'))).toBe(0)
  expect(days).toBeLessThan(4)
})

const shift = (day: string, hours: string) => {
  const [start, end] = hours.split('-')
  return { start_at: `2026-03-${day}T${start}Z`, end_at: `2026-03-${day}T${end}Z` }
}
/**
 * Covers the whole of the 3rd and the 4th, two days of nine hours: 45 becomes 27.
 */
const onLeave = [{ start_at: '2026-03-03T00:00Z', end_at: '2026-03-05T00:00Z' }]

// The second of March 2026 is a Monday. The hours are those of this week and of the next.
test.for<[string, Parameters<typeof workTimeBetween>[3], hours: [number, number], change?: Partial<typeof office>]>([
  ['has the hours of the workspace', {}, [45, 45]],
  ['works in their shifts alone, in a week that has any', { shifts: [shift('07', '12:00-16:00')] }, [4, 45]],
  [
    'counts shifts that overlap once',
    { shifts: [shift('03', '12:00-16:00'), shift('03', '10:00-14:00'), shift('10', '08:00-09:00')] },
    [6, 1],
  ],
  ['does not work on leave', { leave: onLeave }, [27, 45]],
  [
    'does not work on leave in a shift',
    { shifts: [shift('04', '08:00-09:00'), shift('05', '08:00-09:00')], leave: onLeave },
    [1, 45],
  ],
  ['is away for some hours of a day', { leave: [shift('02', '08:00-11:00'), shift('09', '12:00-13:00')] }, [43, 44]],
  // There the seventh of March begins a week.
  [
    'has a shift in a week from Saturday on',
    { shifts: [shift('07', '10:00-11:00')] },
    [28, 18],
    { work_days: ['Mon', 'Tue', 'Wed', 'Sat', 'Sun'] },
  ],
])('somebody %s', ([, person, hours, change]) => {
  const schedule = { ...office, ...change }
  const [first, second, third] = ['2026-03-02', '2026-03-09', '2026-03-16'].map(day => new Date(day)) as [
    Date,
    Date,
    Date,
  ]
  // In the last case the shift on Saturday the 7th claims the week until Friday the 13th. The
  // first span has 27 hours from Monday to Wednesday and one of the shift; the second has just the
  // 18 of the next Saturday and Sunday.
  expect([workTimeBetween(schedule, first, second, person), workTimeBetween(schedule, second, third, person)]).toEqual(
    hours.map(each => each * hour),
  )
})
