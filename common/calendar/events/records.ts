import type {} from '#common/core/records.ts'

export const CALENDAR_PROVIDERS = ['google', 'apple', 'outlook'] as const
export type CalendarProvider = (typeof CALENDAR_PROVIDERS)[number]

/** Somebody who takes part, as an outside calendar says it. */
export interface OutsideAttendee {
  email?: string
  display_name?: string
  /** "accepted", "needs_action" and so on: each provider has its own words. */
  status?: string
  organizer?: boolean
  self?: boolean
}

declare module '#common/core/records.ts' {
  interface Records {
    /**
     * An event of an outside calendar. It belongs to the account that has connected the calendar or imported the file, and to no
     * workspace. What repeats has a record for each time.
     */
    CalendarExternalEvent: {
      /** A `CalendarProvider`, or "imported". */
      provider: string
      /** By which the provider, or the file, knows this one. */
      external_id: string
      title: string
      start_at: string
      /** After the last moment. */
      end_at: string
      timezone?: string | null
      /** Then it begins and ends at midnight of its days in UTC. */
      all_day?: boolean
      agenda?: string | null
      location?: string | null
      /** "deleted": somebody has deleted it there. "away": a copy whose task is put away, closed or deleted, and may come back. */
      status?: 'active' | 'deleted' | 'away'
      /** It leaves the person free for others. */
      is_free?: boolean
      meeting_url?: string | null
      attendees?: OutsideAttendee[]
      organizer_email?: string | null
      organizer_name?: string | null
      /** The calendar in which it lies, of the account that was connected. */
      provider_account_id?: string | null
      provider_account_email?: string | null
      provider_calendar_id?: string | null
      /** The same in all calendars that hold it. */
      provider_uid?: string | null
      /** Another one once it has changed there. */
      provider_version?: string | null
      /** The meeting or task of which it is a copy. */
      ririda_event_id?: string | null
      ririda_event_type?: 'meeting' | 'task' | null
    }
  }
}
