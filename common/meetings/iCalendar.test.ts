import { expect, test } from 'vitest'
import { parseICalendarEvents, toICalendar } from '#common/meetings/iCalendar.ts'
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
  const [read] = parseICalendarEvents(toICalendar([meeting], 'example.com', now))
  expect(read).toMatchObject({ title: meeting.title.replace('\r', '\n'), start_at: meeting.start_at })
})

test.each([
  ['20250102T100000Z', '2025-01-02T10:00:00.000Z'],
  ['20250102T1000', '2025-01-02T06:30:00.000Z'],
  ['20250102', '2025-01-02'],
])('the start %s is %s for a device in Tehran', (start, start_at) => {
  const [event] = parseICalendarEvents(`BEGIN:VEVENT\nDTSTART:${start}\nEND:VEVENT`, { timeZone: 'Asia/Tehran' })
  expect(event).toMatchObject({ start_at, all_day: start_at.length === 10, title: 'Imported event' })
})

test('events of other calendars keep their time zone, and what is broken takes nothing from the others', () => {
  const file = `BEGIN:VCALENDAR
BEGIN:VEVENT
DTSTART;TZID=Europe/Berlin:20250702T100000
SUMMARY;ALTREP="https://example.com/a":Long
  title\\, \\\\n
DESCRIPTION:Agenda
BEGIN:VALARM
DESCRIPTION:Reminder
END:VALARM
END:VEVENT
BEGIN:VEVENT
SUMMARY:Without a start
END:VEVENT
BEGIN:VEVENT
DTSTART:20251399
END:VEVENT
BEGIN:VEVENT
DTSTART:20250102
UID:own
END:VEVENT
END:VCALENDAR`
  expect(parseICalendarEvents(file.replaceAll('\n', '\r\n'), { provider: 'file' })).toEqual([
    {
      external_id: 'file-2025-07-02T08:00:00.000Z-0',
      title: 'Long title, \\n',
      agenda: 'Agenda',
      location: '',
      start_at: '2025-07-02T08:00:00.000Z',
      end_at: '2025-07-02T08:30:00.000Z',
      provider: 'file',
      all_day: false,
    },
    {
      external_id: 'own',
      title: 'Imported event',
      agenda: '',
      location: '',
      start_at: '2025-01-02',
      end_at: '2025-01-02T00:30:00.000Z',
      provider: 'file',
      all_day: true,
    },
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
