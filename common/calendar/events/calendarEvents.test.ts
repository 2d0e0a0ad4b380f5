import { expect, test } from 'vitest'
import { buildCalendarEvents } from '#common/calendar/events/calendarEvents.ts'
import { findMeetingLink } from '#common/calendar/events/findMeetingLink.ts'
import { focusBlocks } from '#common/calendar/events/focusBlocks.ts'
import type { RecordOf } from '#common/core/records.ts'
import { noFocus } from '#common/focus/focusState.ts'

const names = { focus: 'Focus', meeting: 'Meeting', task: 'Task', outside: 'Imported event' }
const at = (time: string) => `2025-12-08T${time}:00.000Z`
const times = { start_at: at('10:00'), end_at: at('11:00') }
const meeting = (id: string, more = {}) =>
  ({ id, title: id, organizer_email: 'ada@example.com', ...times, ...more }) as RecordOf<'Meeting'>
const task = (id: string, more = {}) => ({ id, title: id, calendar_start_at: at('10:00'), ...more }) as RecordOf<'Task'>
const outside = (id: string, more = {}) =>
  ({ id, title: id, provider: 'google', external_id: id, ...times, ...more }) as RecordOf<'CalendarExternalEvent'>

function show(sources: Partial<Parameters<typeof buildCalendarEvents>[0]>) {
  const all = { meetings: [], tasks: [], outside: [], focus: [], ...sources }
  return buildCalendarEvents(all, { timeZone: 'Asia/Tehran', names }).map(
    ({ sourceId, start_at, end_at }) => `${sourceId} ${start_at.slice(11, 16)}–${end_at.slice(11, 16)}`,
  )
}

test('what nobody has given an end, or a time, gets one', () => {
  const tasks = [
    task('a'),
    task('b', { calendar_start_at: null, due_date: '2025-12-08' }),
    task('c', { calendar_start_at: 'x' }),
  ]
  expect(show({ tasks, meetings: [meeting('m', { end_at: null })] })).toEqual([
    'task-b 05:30–06:30', // nine o’clock in Tehran
    'meeting-m 10:00–10:30',
    'task-a 10:00–11:00',
  ])
})

test('each thing stands once, wherever copies of it lie', () => {
  const sources = {
    meetings: [meeting('Budget'), meeting('again', { title: 'Budget ' })],
    tasks: [task('Offer', { title: 'Same' }), task('other', { title: 'Same' })],
    outside: [
      outside('a copy', { ririda_event_id: 'Offer', ririda_event_type: 'task' }),
      outside('another', { title: 'budget' }),
      outside('Yoga', { provider_uid: 'y', provider_account_id: 'home' }),
      outside('the same Yoga', { provider_uid: 'y', provider_account_id: 'home' }),
      outside('Yoga at work', { provider_uid: 'y', provider_account_id: 'work' }),
      outside('gone', { status: 'deleted' }),
    ],
  }
  expect(show(sources).map(each => each.slice(0, -12))).toEqual([
    'meeting-Budget',
    'task-Offer',
    'task-other',
    'external-Yoga',
    'external-Yoga at work',
  ])
})

test('focus stands at the hours that somebody has planned, and once where its session runs', () => {
  const schedule = { id: 's', enabled: true, start: '22:00', end: '01:00', timeZone: 'UTC', days: [1] }
  const settings = { ...noFocus.settings, schedules: [schedule] }
  const session = { id: 'now', startedAt: '2025-12-08T22:00:00.000Z', endsAt: '2025-12-09T01:00:00.000Z', rules: {} }
  const blocks = focusBlocks({ session, settings }, new Date('2025-12-09'), new Date('2025-12-16'))
  expect(blocks.map(({ start_at, end_at }) => [start_at, end_at].map(each => each.slice(5, 13)).join(' '))).toEqual([
    '12-08T22 12-09T01',
    '12-15T22 12-16T01',
  ])
})

test.for([
  ['its own link first', { meeting_url: 'https://a.example/x', location: 'https://b.example' }, 'https://a.example/x'],
  ['a place that is a link', { location: ' https://b.example/1 ' }, 'https://b.example/1'],
  [
    'a link in its text that leads to a call',
    { agenda: 'Read https://a.example/notes, then <https://call.example/join/1>.' },
    'https://call.example/join/1',
  ],
  ['nothing', { location: 'Room 5', agenda: 'https://a.example/notes' }, ''],
] as const)('people are led to %s', ([, event, link]) => {
  expect(findMeetingLink({ meeting_url: '', location: '', agenda: '', ...event })).toBe(link)
})
