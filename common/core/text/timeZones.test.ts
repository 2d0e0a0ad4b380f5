import { expect, test } from 'vitest'
import { campaignScheduleChoices, listTimeZones, timeZoneLabel } from '#common/core/text/timeZones.ts'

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

test.each([
  ['as usual', '2026-01-15T09:00', ['2026-01-15T08:00:00.000Z']],
  ['where the clocks go back', '2026-10-25T02:30', ['2026-10-25T00:30:00.000Z', '2026-10-25T01:30:00.000Z']],
  ['where they skip it', '2026-03-29T02:30', []],
  ['no day', '2026-02-30T09:00', []],
  ['no hour', '2026-01-15T24:00', []],
  ['no time', '2026-01-15 09:00', []],
])('a time that somebody chooses in Berlin: %s', (_, local, instants) => {
  expect(campaignScheduleChoices(local, 'Europe/Berlin').map(({ instant }) => instant)).toEqual(instants)
  expect(campaignScheduleChoices(local, 'Nowhere/Here')).toEqual([])
})

test('of an hour that is there twice, each says how the clocks stand then', () => {
  expect(campaignScheduleChoices('2026-10-25T02:30', 'Europe/Berlin').map(({ label }) => label)).toEqual([
    '25/10/2026, 02:30 GMT+2',
    '25/10/2026, 02:30 GMT+1',
  ])
})
