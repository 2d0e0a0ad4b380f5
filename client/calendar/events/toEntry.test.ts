import { expect, test } from 'vitest'
import { quickClock } from '#client/calendar/events/quickClock.ts'
import { toEntry } from '#client/calendar/events/toEntry.ts'
import type { CalendarEvent } from '#common/calendar/events/calendarEvents.ts'

test.for([
  ['UTC', '2025-12-08T10:00:00Z', '2025-12-09T00:00:00Z', '2025-12-08 600–1440 2025-12-08'],
  ['Asia/Tehran', '2025-12-08T21:00:00Z', '2025-12-08T22:00:00Z', '2025-12-09 30–90 2025-12-09'],
  ['Asia/Tehran', '2025-12-08T20:00:00Z', '2025-12-08T21:00:00Z', '2025-12-08 1410–30 2025-12-09'],
  // The night in which the clocks go on an hour.
  ['Europe/Berlin', '2025-03-30T00:30:00Z', '2025-03-30T01:30:00Z', '2025-03-30 90–210 2025-03-30'],
  ['Europe/Berlin', '2025-03-30T10:00:00Z', '2025-03-30T11:00:00Z', '2025-03-30 720–780 2025-03-30'],
] as const)('in %s an event stands where the clocks show it', ([timeZone, start_at, end_at, place]) => {
  const event = { type: 'focus', start_at, end_at } as CalendarEvent
  const { day, lastDay, from, to } = toEntry(event, quickClock(timeZone), false)
  expect(`${day} ${from}–${to} ${lastDay}`).toBe(place)
})

test('what takes whole days takes the same ones everywhere', () => {
  const event = { type: 'external', all_day: true, start_at: '2025-12-08T00:00:00Z', end_at: '2025-12-10T00:00:00Z' }
  const entry = toEntry(event as CalendarEvent, quickClock('Asia/Tehran'), false)
  expect(entry).toMatchObject({ day: '2025-12-08', lastDay: '2025-12-09', isWhole: true })
})
