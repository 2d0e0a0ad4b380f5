import { addDays, type Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone, clockIn } from '#common/core/text/timeZones.ts'
import type { MeetingPlan } from '#common/meetings/functions.ts'
import {
  type MeetingRecurrence,
  normalizeMeetingRecurrence,
  weekdayCodeOf,
} from '#common/meetings/normalizeMeetingRecurrence.ts'

/** What stands in the scheduler. */
export type MeetingForm = MeetingPlan & { recurrence: MeetingRecurrence }

/** Nobody means to meet at night. */
const [FIRST_HOUR, LAST_HOUR] = [8, 17]

/** A new one begins with the next full hour, or the next morning. */
export function newMeetingForm(draft: Partial<MeetingForm> = {}, now = new Date()): MeetingForm {
  const timezone = draft.timezone || browserTimeZone()
  const clock = clockIn(timezone, now)
  const hour = Number(clock.time.slice(0, 2)) + 1
  const isToday = hour <= LAST_HOUR
  const start_date = draft.start_date || addDays(clock.day, isToday ? 0 : 1)
  return {
    title: '',
    agenda: '',
    start_time: isToday && hour >= FIRST_HOUR ? `${String(hour).padStart(2, '0')}:00` : '09:00',
    duration_minutes: 30,
    reminder_offsets_minutes: [10],
    reminder_channels: { inApp: true, email: true, sms: true },
    external_url: '',
    settings: {
      waiting_room: false,
      guests_can_invite: true,
      mute_on_entry: false,
      chat_enabled: true,
      auto_notes: false,
      auto_notes_opt_in: false,
    },
    invitees: [],
    ...draft,
    timezone,
    start_date,
    recurrence: normalizeMeetingRecurrence({}, start_date),
  }
}

/** The form for another day. What repeats on the weekday of its first meeting does so afterwards too. */
export function moveForm({ start_date: before, recurrence }: MeetingForm, start_date: Day): Partial<MeetingForm> {
  const isFollowing = recurrence.weekDays.join() === weekdayCodeOf(before)
  const weekDays = isFollowing ? [weekdayCodeOf(start_date)] : recurrence.weekDays
  return { start_date, recurrence: { ...recurrence, weekDays } }
}

/** A planned meeting as it stands in the form. An edit is about this one alone, so that it does not repeat there. */
export function meetingToForm(
  meeting: RecordOf<'Meeting'>,
  participants: readonly RecordOf<'MeetingParticipant'>[],
): MeetingForm {
  const { title, agenda = '', external_url = '', reminder_channels: channels, settings = {} } = meeting
  const timezone = meeting.timezone || browserTimeZone()
  const clock = clockIn(timezone, new Date(meeting.start_at ?? Date.now()))
  const usual = newMeetingForm({ start_date: meeting.start_date || clock.day })
  return {
    ...usual,
    title,
    agenda,
    external_url,
    timezone,
    start_time: meeting.start_time || clock.time,
    duration_minutes: meeting.duration_minutes ?? 30,
    reminder_offsets_minutes: meeting.reminder_offsets_minutes ?? [meeting.reminder_minutes ?? []].flat(),
    reminder_channels: { inApp: channels?.inApp ?? true, email: channels?.email ?? true, sms: channels?.sms ?? true },
    settings: { ...usual.settings, ...settings },
    calendar_provider_targets: meeting.calendar_provider_targets ?? undefined,
    invitees: participants.filter(({ role }) => role !== 'ORGANIZER').map(({ user_email }) => user_email),
  }
}

/** The address that somebody means who leaves out its beginning, or nothing if it is none. Some browsers take one with spaces. */
export function wholeAddress(typed: string) {
  const text = typed.trim()
  const address = !text || /^[a-z]+:/i.test(text) ? text : `https://${text}`
  return !address || (/^https?:\S+$/i.test(address) && URL.canParse(address)) ? address : undefined
}
