import { expect, test } from 'vitest'
import { toICalendar } from '#common/meetings/iCalendar.ts'
import type { OutsideEvent } from '#server/calendar/outside/port.ts'
import { readCalendar } from '#server/calendar/outside/readCalendar.worker.ts'

const year = { from: '2025-01-01T00:00:00.000Z', to: '2026-01-01T00:00:00.000Z' }
const read = (file: string, timeZone = 'UTC') =>
  readCalendar.work({ ...year, timeZone }, [{ text: file }]) as OutsideEvent[]
const event = (...lines: string[]) => ['BEGIN:VEVENT', ...lines, 'UID:own', 'END:VEVENT'].join('\r\n')

test.for([
  ['DTSTART:20250102T100000Z', '2025-01-02T10:00:00.000Z', '2025-01-02T10:30:00.000Z'],
  ['DTSTART:20250102T100000', '2025-01-02T06:30:00.000Z', '2025-01-02T07:00:00.000Z'],
  ['DTSTART:20250102T1000', '2025-01-02T06:30:00.000Z', '2025-01-02T07:00:00.000Z'],
  ['DTSTART:20250102', '2025-01-02T00:00:00.000Z', '2025-01-03T00:00:00.000Z'],
  ['DTSTART;VALUE=DATE:20250102', '2025-01-02T00:00:00.000Z', '2025-01-03T00:00:00.000Z'],
  ['DTSTART;TZID=Europe/Berlin:20250702T100000', '2025-07-02T08:00:00.000Z', '2025-07-02T08:30:00.000Z'],
] as const)('%s is read for a device in Tehran', ([start, start_at, end_at]) => {
  expect(read(event(start), 'Asia/Tehran')).toMatchObject([
    { start_at, end_at, all_day: !start.includes('0T1') && !start.includes('2T1') },
  ])
})

test('what repeats stands there each time, but for the times that were moved or left out', () => {
  const file = [
    'BEGIN:VCALENDAR',
    'BEGIN:VTIMEZONE',
    'TZID:Office',
    'BEGIN:STANDARD',
    'DTSTART:16010101T000000',
    'TZOFFSETFROM:+0200',
    'TZOFFSETTO:+0200',
    'END:STANDARD',
    'END:VTIMEZONE',
    event('SUMMARY:Moved', 'RECURRENCE-ID;TZID=Office:20251215T100000', 'DTSTART;TZID=Office:20251216T120000'),
    event(
      'SUMMARY:Yoga',
      'DTSTART;TZID=Office:20241202T100000',
      'RRULE:FREQ=WEEKLY',
      'EXDATE;TZID=Office:20251222T100000',
    ),
    'END:VCALENDAR',
  ].join('\r\n')
  const events = read(file)
  expect(events.slice(-4).map(({ title, start_at }) => `${title} ${start_at.slice(5, 16)}`)).toEqual([
    'Yoga 12-01T08:00',
    'Yoga 12-08T08:00',
    'Moved 12-16T10:00',
    'Yoga 12-29T08:00',
  ])
  expect(events).toHaveLength(51)
  expect(new Set(events.map(({ external_id }) => external_id)).size).toBe(51)
})

test.each([
  ['DTSTART:20250602T150000Z', '20250616'],
  ['DTSTART;VALUE=DATE:20250602', '20250616'],
  ['DTSTART;TZID=Boston:20250602T200000', '20250616'],
  ['DTSTART;TZID=Boston:20250602T200000', '20250616T200000'],
  ['DTSTART;TZID=Tokyo:20250602T030000', '20250622'],
  ['DTSTART;TZID=Asia/Tehran:20250602T090000', '20250616T053000Z'],
])('a series with %s until %s takes place then too, and not after it', (start, until) => {
  const zoneOf = (name: string, offset: string) => [
    `BEGIN:VTIMEZONE\r\nTZID:${name}\r\nBEGIN:STANDARD\r\nDTSTART:16010101T000000`,
    `TZOFFSETFROM:${offset}\r\nTZOFFSETTO:${offset}\r\nEND:STANDARD\r\nEND:VTIMEZONE`,
  ]
  const series = event(start, `RRULE:FREQ=WEEKLY;UNTIL=${until}`)
  expect(read([...zoneOf('Boston', '-0400'), ...zoneOf('Tokyo', '+0900'), series].join('\r\n'))).toHaveLength(3)
})

test('a series that some programs let end with the year 9999 goes on also where the next year has begun by then', () => {
  const series = event('DTSTART;TZID=Asia/Tehran:20250602T090000', 'RRULE:FREQ=MONTHLY;UNTIL=99991231T235959Z')
  expect(read(series)).toHaveLength(7)
})

test('one time that was moved beyond the year takes nothing from those that follow it', () => {
  const file = [
    event('DTSTART:20251201T100000Z', 'RRULE:FREQ=WEEKLY'),
    event('RECURRENCE-ID:20251208T100000Z', 'DTSTART:20270104T100000Z'),
  ].join('\r\n')
  expect(read(file).map(({ start_at }) => start_at.slice(5, 10))).toEqual(['12-01', '12-15', '12-22', '12-29'])
})

test('what is broken takes nothing from the others', () => {
  const file = [
    event(
      'SUMMARY;ALTREP="https://example.com/a":Long',
      '  title\\, \\\\n',
      'DTSTART:20250702T100000Z',
      'BEGIN:VALARM',
      'DESCRIPTION:Reminder',
      'END:VALARM',
    ),
    event('SUMMARY:Without a start'),
    event('DTSTART:20251399'),
    event('what is this'),
    'BEGIN:VEVENT',
    event('SUMMARY:After one without an end', 'DTSTART:20250702T100000Z', 'UID:other'),
    event('SUMMARY:Cancelled', 'STATUS:CANCELLED', 'DTSTART:20250702T100000Z', 'UID:third'),
  ].join('\r\n')
  expect(read(file).map(({ title, agenda }) => title + agenda)).toEqual(['Long title, \\n', 'After one without an end'])
})

test.for([
  ['that never comes true', ['DTSTART:20250102T100000Z', 'RRULE:FREQ=DAILY;BYMONTH=2;BYMONTHDAY=30']],
  ['that takes longer than the world', ['DTSTART:20250102T100000Z', 'DURATION:P99999999999W']],
  ['after all days that a record holds', ['DTSTART:99991231T235959']],
] as const)('an event %s takes nothing from the others', ([, lines]) => {
  const good = event(`SUMMARY:${'x'.repeat(999)}😀`, 'DTSTART:20250702T100000Z', 'UID:good')
  const file = ['BEGIN:VEVENT', 'UID:bad', ...lines, 'END:VEVENT', good].join('\r\n')
  const found = read(file, 'America/New_York')
  expect(found.map(({ title }) => title)).toEqual(['x'.repeat(999)])
})

test('our own files are read as they were written', () => {
  const meeting = { title: 'Plan; review, \\ talk\nEND:VEVENT', start_at: '2025-01-02T10:00:00.000Z', id: 'm' }
  expect(read(toICalendar([meeting], 'example.com'))).toMatchObject([
    { title: meeting.title, start_at: meeting.start_at, provider_uid: 'm@example.com' },
  ])
})

test('a file with too many events is refused before any of them is handed over', () => {
  const daily = [{ text: event('DTSTART:20250102', 'RRULE:FREQ=DAILY;COUNT=3') }]
  const readMost = (most: number) => readCalendar.work({ ...year, timeZone: 'UTC', most }, daily)
  expect(readMost(3)).toHaveLength(3)
  expect(() => readMost(2)).toThrow('up to 2 events')
})
