import { expect, test } from 'vitest'
import { freeSlots, SHOWN_DAYS } from '#common/calendar/booking/freeSlots.ts'
import type { BookingHours } from '#common/calendar/booking/records.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

const page: BookingHours = {
  timezone: 'Europe/Istanbul', // three hours ahead, all year
  duration_minutes: 60,
  start_time: '09:00',
  end_time: '12:30',
  weekdays: [1, 2, 3, 4, 5],
}
/** On a Monday. */
const morning = new Date('2026-03-02T03:00Z')
const busy = (...periods: [string, string][]) =>
  periods.map(([start, end]) => ({ start: Date.parse(`2026-03-${start}Z`), end: Date.parse(`2026-03-${end}Z`) }))

/** Which times of the first days there are, as the clocks there show them. */
const times = (hours: Partial<BookingHours>, taken: ReturnType<typeof busy>, now = morning, days = 1) => {
  const slots = freeSlots({ ...page, ...hours }, taken, now)
  const first = [...new Set(slots.map(({ date }) => date))].slice(0, days)
  return slots
    .filter(({ date }) => first.includes(date))
    .map(
      ({ start_at, date }) => `${date.slice(8)} ${clockIn(hours.timezone ?? page.timezone, new Date(start_at)).time}`,
    )
}

test('times follow one another within the hours of a page, and touch nothing that is planned', () => {
  expect(times({}, [])).toEqual(['02 09:00', '02 10:00', '02 11:00'])
  // One ends as the next begins; a long one covers a short one that begins later.
  const meetings = busy(['02T07:00', '02T08:00'], ['03T05:00', '03T09:00'], ['03T06:00', '03T06:30'])
  expect(times({}, meetings, morning, 2)).toEqual(['02 09:00', '02 11:00', '04 09:00', '04 10:00', '04 11:00'])
  expect(times({}, [], new Date('2026-03-02T07:00Z'))).toEqual(['02 11:00'])
  expect(times({ weekdays: [0], duration_minutes: 200 }, [])).toEqual(['08 09:00'])
  expect(times({ weekdays: [] }, [])).toEqual([])
})

test.each([
  ['the last hour of a day', { start_time: '23:00', end_time: '24:00' }, '2026-03-02T03:00Z', ['02 23:00']],
  // It is Tuesday there already.
  ['a zone far ahead', { timezone: 'Pacific/Kiritimati' }, '2026-03-02T11:00Z', ['03 09:00', '03 10:00', '03 11:00']],
  // 02:00 is followed by 04:00 on the 29th of March, and 03:00 comes twice on the 25th of October.
  [
    'clocks that are set forward',
    { timezone: 'Europe/Athens', weekdays: [0], start_time: '02:00', end_time: '05:00' },
    '2026-03-28T12:00Z',
    ['29 02:00', '29 04:00'],
  ],
  [
    'clocks that are set back',
    { timezone: 'Europe/Athens', weekdays: [0], start_time: '02:00', end_time: '05:00' },
    '2026-10-24T12:00Z',
    ['25 02:00', '25 03:00', '25 04:00'],
  ],
])('%s: each time of the clock is there once', (_, hours, now, expected) => {
  expect(times(hours, [], new Date(now))).toEqual(expected)
})

test('nobody chooses among more than two weeks of days', () => {
  expect(new Set(freeSlots(page, [], morning).map(({ date }) => date)).size).toBe(SHOWN_DAYS)
})
