import type { CalendarProvider } from '#common/calendar/events/records.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { CountedMeeting, MeetingChoice, MeetingFigures } from '#common/meetings/meetingFigures.ts'
import type { InvitationAnswer, MeetingSettings } from '#common/meetings/records.ts'

/** What the organizer chooses for a meeting. */
export interface MeetingPlan {
  title: string
  agenda: string
  /** The day and the time of day in `timezone`. */
  start_date: string
  start_time: string
  timezone: string
  duration_minutes: number
  reminder_offsets_minutes: number[]
  reminder_channels: { inApp: boolean; email: boolean; sms: boolean }
  external_url: string
  settings: MeetingSettings
  /** By e-mail, from whichever workspace of the organizer. */
  invitees: string[]
  /** To which of their outside calendars the organizer wants it copied. Without it, to those that take what is new. */
  calendar_provider_targets?: CalendarProvider[]
}

/**
 * Plans one meeting, or a series that keeps its local time, with all who are invited: all of it, or nothing. The same
 * `request_id` again answers what the first call has made.
 */
export const scheduleMeeting = change<
  (
    input: MeetingPlan & {
      request_id: string
      /** How it repeats: see `meetingOccurrenceDates`. */
      recurrence?: Record<string, unknown>
      scrum_sprint_id?: string
      scrum_event_id?: string
    },
  ) => { meetings: RecordOf<'Meeting'>[] }
>({ cooldownMs: 0 })

/** One that begins now, or a link under which people may meet whenever they like. */
export const openMeeting = change<
  (input: { request_id: string; mode: 'INSTANT' | 'LINK'; title: string }) => { meeting: RecordOf<'Meeting'> }
>({ cooldownMs: 0 })

/** Changes what is named of this one meeting. Who is invited changes for the whole series. */
export const updateMeeting = change<
  (
    input: Partial<MeetingPlan> & {
      meeting_id: string
      /** Whom the organizer saw there: others who were invited meanwhile stay. */
      known_invitees?: string[]
    },
  ) => {
    meeting: RecordOf<'Meeting'>
    participants: RecordOf<'MeetingParticipant'>[]
  }
>({ cooldownMs: 0 })

/** Puts this one meeting elsewhere. All that are invited are told. */
export const moveMeeting = change<
  (input: { meeting_id: string; start_at: string; duration_minutes: number }) => { meeting: RecordOf<'Meeting'> }
>({ cooldownMs: 0 })

/** The answer of whoever calls, for all of a series. */
export const answerMeeting = change<
  (input: { meeting_id: string; answer: InvitationAnswer }) => { participant: RecordOf<'MeetingParticipant'> }
>({ cooldownMs: 0 })

/** This one alone, or with it all that come after it in its series. */
export const deleteMeeting = change<(input: { meeting_id: string; with_following?: boolean }) => object>()

/** Ends its call for everybody, and closes its link. */
export const closeMeetingRoom = change<(input: { meeting_id: string }) => object>()

/** How many meetings the next days hold, in the numbers that dashboards show. */
export const getMeetingFigures = read<(input: { timeZone: string }) => MeetingFigures>({ persistMs: 7 * 86_400_000 })

/** The meetings behind one of these numbers, in their order, as far as anybody reads such a list. */
export const getCountedMeetings =
  read<(input: { timeZone: string } & MeetingChoice) => { meetings: CountedMeeting[]; total: number }>()
