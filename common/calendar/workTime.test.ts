import { expect, test } from 'vitest'
import { defaultWorkSchedule } from '#common/calendar/workSchedule.ts'
import { afterWorkTime, isWorkTime, workTimeBetween } from '#common/calendar/workTime.ts'

const hour = 3_600_000
const office = defaultWorkSchedule('UTC') // Monday to Friday, 09:00 to 18:00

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
  const schedule = {
    ...office,
    ...change,
    work_days: [...('work_days' in change ? change.work_days : office.work_days)],
  }
  const wanted = { ...schedule, holidays: [...schedule.holidays] }
  expect(afterWorkTime(wanted, new Date(from), hours * hour)).toEqual(new Date(due))
  expect(workTimeBetween(wanted, new Date(from), new Date(due))).toBe(hours * hour)
})

test('knows when nobody works', () => {
  const at = (instant: string) => isWorkTime(office, new Date(instant))
  expect([at('2026-03-02T09:00Z'), at('2026-03-02T18:00Z'), at('2026-03-01T12:00Z')]).toEqual([true, false, false])
  expect(afterWorkTime({ ...office, work_days: [] }, new Date(), hour)).toBeUndefined()
})
