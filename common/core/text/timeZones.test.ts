import { expect, test } from 'vitest'
import { listTimeZones, timeZoneLabel } from '#common/core/text/timeZones.ts'

test.each([
  ['Asia/Tehran', 'Asia/Tehran · UTC+03:30'],
  ['UTC', 'UTC · UTC+00:00'],
  ['America/New_York', 'America/New_York · UTC-05:00'],
  ['Middle/Earth', 'Middle/Earth'],
  ['', ''],
])('%s is labelled "%s" in winter', (zone, label) => {
  expect(timeZoneLabel(zone, new Date('2026-01-15T12:00:00Z'))).toBe(label)
})

test('those of most people stand first, and each once', () => {
  const zones = listTimeZones()
  expect(zones.indexOf('UTC')).toBeLessThan(7)
  expect(new Set(zones).size).toBe(zones.length)
  expect(zones.length).toBeGreaterThan(300)
})
