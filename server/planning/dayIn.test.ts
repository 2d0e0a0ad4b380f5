/*
 * Pins the day that `dayIn` gives just before and at midnight in several time zones.
 */
import { expect, test } from 'vitest'
import { dayIn } from '#server/planning/dayIn.ts'

// In Tehran midnight is 20:30 UTC, so one millisecond decides the day. Berlin's 29 March lasts
// only 23 hours, from 23:00 to 22:00 UTC.
test.for([
  ['UTC', '2026-03-21T00:00:00.000Z', '2026-03-21'],
  ['UTC', '2026-03-21T23:59:59.999Z', '2026-03-21'],
  ['Asia/Tehran', '2026-03-20T20:29:59.999Z', '2026-03-20'],
  ['Asia/Tehran', '2026-03-20T20:30:00.000Z', '2026-03-21'],
  ['America/New_York', '2026-12-31T04:59:00.000Z', '2026-12-30'],
  ['America/New_York', '2026-12-31T05:00:00.000Z', '2026-12-31'],
  // The nights in which summer time begins and ends.
  ['Europe/Berlin', '2026-03-28T23:00:00.000Z', '2026-03-29'],
  ['Europe/Berlin', '2026-03-29T22:00:00.000Z', '2026-03-30'],
  ['Europe/Berlin', '2026-10-25T22:30:00.000Z', '2026-10-25'],
  ['Europe/Berlin', '2026-10-25T23:00:00.000Z', '2026-10-26'],
])('in %s it is at %s the day %s', ([zone, instant, day]) => {
  expect(dayIn(zone!)(instant!)).toBe(day)
})
