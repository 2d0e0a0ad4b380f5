/*
 * Checks what `quietHoursOf` answers at fixed instants: night, off, or nothing. The rows vary both
 * people's clocks, the schedule of the workspace and the shifts, as each can change the answer.
 */
import { expect, test } from 'vitest'
import { quietHoursOf } from '#common/calendar/quietHours.ts'

/**
 * Working hours go by Berlin even for somebody in Tokyo: 05:00Z is 06:00 in Berlin, so off, but
 * 14:00 in Tokyo, so not night.
 */
const berlin = { timezone: 'Europe/Berlin', timezone_source: 'workspace' }
const [here, tokyo] = ['Europe/Berlin', 'Asia/Tokyo']
/**
 * From 18:00 to 22:00 in Berlin, which makes 11:00 there off.
 */
const evening = [{ start_at: '2026-03-02T17:00Z', end_at: '2026-03-02T21:00Z' }]

// On Monday, the second of March 2026, Tokyo is eight hours ahead of Berlin.
test.for<[string, Parameters<typeof quietHoursOf>[1], ReturnType<typeof quietHoursOf>]>([
  ['2026-03-02T13:00Z', { timeZone: tokyo, ownTimeZone: here }, 'night'],
  ['2026-03-02T05:00Z', { timeZone: tokyo, ownTimeZone: here }, null],
  ['2026-03-02T13:00Z', { timeZone: tokyo, ownTimeZone: here, schedule: berlin }, null], // they work with Berlin
  ['2026-03-02T05:00Z', { timeZone: tokyo, ownTimeZone: here, schedule: berlin }, 'off'],
  ['2026-03-02T18:30Z', { timeZone: here, ownTimeZone: here, schedule: berlin }, null], // here too it is evening
  ['2026-03-02T18:30Z', { timeZone: here, ownTimeZone: here, schedule: berlin, shifts: evening }, null],
  ['2026-03-02T10:00Z', { timeZone: here, ownTimeZone: here, schedule: berlin, shifts: evening }, 'off'],
])('at %s somebody with %j hears %s', ([at, whom, said]) => {
  expect(quietHoursOf(new Date(at), whom)).toBe(said)
})
