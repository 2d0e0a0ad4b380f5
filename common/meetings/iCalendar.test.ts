import { expect, test } from 'vitest'
import { toICalendar } from '#common/meetings/iCalendar.ts'
import { zonedToUtc } from '#common/meetings/zonedToUtc.ts'

const now = new Date('2025-01-01T12:00:00.5Z')

test('a meeting can be read by other calendars, and no text of it adds a line', () => {
  const meeting = {
    title: 'Plan; review, \\ talk\rEND:VEVENT',
    start_at: '2025-01-02T10:00:00.000Z',
    agenda: 'One\nTwo',
    meeting_url: 'https://example.com/m/abc-defg-hij',
  }
  expect(toICalendar([meeting], 'example.com', now).split('\r\n').slice(5, -1)).toEqual([
    'BEGIN:VEVENT',
    'UID:Plan\\; review\\, \\\\ talk\\nEND:VEVENT-2025-01-02T10:00:00.000Z@example.com',
    'DTSTAMP:20250101T120000Z',
    'DTSTART:20250102T100000Z',
    'DTEND:20250102T103000Z',
    'SUMMARY:Plan\\; review\\, \\\\ talk\\nEND:VEVENT',
    'DESCRIPTION:One\\nTwo\\n\\nJoin: https://example.com/m/abc-defg-hij',
    'LOCATION:https://example.com/m/abc-defg-hij',
    'END:VEVENT',
  ])
})

test.each([
  ['2025-01-15', '', 'Asia/Tehran', '2025-01-15T05:30:00.000Z'],
  ['2025-01-15', '9:05', '', '2025-01-15T09:05:00.000Z'],
  // An hour that there is not, and one that there is twice.
  ['2025-03-30', '02:30', 'Europe/Berlin', '2025-03-30T01:30:00.000Z'],
  ['2025-10-26', '02:30', 'Europe/Berlin', '2025-10-26T01:30:00.000Z'],
])('%s %s in the zone "%s" is %s', (date, time, zone, instant) => {
  expect(zonedToUtc(date, time, zone).toISOString()).toBe(instant)
})
