/*
 * Checks how the scheduler's form comes about and changes: the start proposed for a new meeting,
 * the reading of a stored one, the completion of a typed address and the move to another day. The
 * functions are called directly with fixed dates and zones, so no case depends on today's date.
 */
import { expect, test } from 'vitest'
import { meetingToForm, moveForm, newMeetingForm, wholeAddress } from '#client/meetings/schedule/meetingForm.ts'
import type { RecordOf } from '#common/core/records.ts'
import { normalizeMeetingRecurrence } from '#common/meetings/normalizeMeetingRecurrence.ts'

// Proposed is the next full hour in the given zone, if it lies from 8 to 17. At 04:20 that would
// be 5, so it becomes 09:00 the same day; at 17:20 it would be 18, so it becomes 09:00 the day
// after. In New York the same instant is 12:20, which gives 13:00.
test.for([
  ['2030-01-10T09:20:00Z', 'UTC', '2030-01-10', '10:00'],
  ['2030-01-10T04:20:00Z', 'UTC', '2030-01-10', '09:00'],
  ['2030-01-10T17:20:00Z', 'UTC', '2030-01-11', '09:00'],
  ['2030-01-10T17:20:00Z', 'America/New_York', '2030-01-10', '13:00'],
] as const)('at %s in %s a new meeting is proposed for %s at %s', ([now, timezone, start_date, start_time]) =>
  expect(newMeetingForm({ timezone }, new Date(now))).toMatchObject({ start_date, start_time, timezone }),
)

test('a meeting is changed at the time of its own zone, with all who are invited', () => {
  const meeting = {
    title: 'Sync',
    start_at: '2030-01-10T15:00:00Z',
    timezone: 'Asia/Tehran',
    settings: { waiting_room: true },
  }
  const people = [
    { user_email: 'ada@example.com', role: 'ORGANIZER' },
    { user_email: 'bea@example.com', role: 'GUEST' },
  ]
  // 15:00 UTC is 18:30 in Tehran, which is three and a half hours ahead. The organizer is left out
  // of the invitees, and settings that the record lacks, such as chat_enabled, come from a new
  // form.
  expect(meetingToForm(meeting as RecordOf<'Meeting'>, people as RecordOf<'MeetingParticipant'>[])).toMatchObject({
    start_date: '2030-01-10',
    start_time: '18:30',
    duration_minutes: 30,
    invitees: ['bea@example.com'],
    settings: { waiting_room: true, chat_enabled: true },
    reminder_channels: { inApp: true, email: true, sms: true },
  })
})

// An empty field stays an empty string, while undefined means refused. Port 80 survives because
// the typed text is returned, not the parsed URL, which would drop it.
test.for([
  ['', ''],
  [' meet.example.com/a ', 'https://meet.example.com/a'],
  ['http://localhost:80/a', 'http://localhost:80/a'],
  ['javascript:alert(1)', undefined],
  ['in room 4', undefined],
] as const)('the address elsewhere "%s" is %s', ([typed, address]) => expect(wholeAddress(typed)).toBe(address))

test('what repeats weekly follows its first day, until somebody chooses other days', () => {
  const form = newMeetingForm({ start_date: '2030-01-10' }) // a Thursday
  expect(moveForm(form, '2030-01-14')).toMatchObject({ start_date: '2030-01-14', recurrence: { weekDays: ['MO'] } })
  // Two days never equal the single code of the first day, so the move leaves them alone, even
  // though Thursday is among them.
  const chosen = { ...form, recurrence: normalizeMeetingRecurrence({ weekDays: ['TU', 'TH'] }, form.start_date) }
  expect(moveForm(chosen, '2030-01-14')).toMatchObject({ recurrence: { weekDays: ['TU', 'TH'] } })
})
