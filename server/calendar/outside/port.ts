import type { OutsideCalendar } from '#common/calendar/outside/records.ts'
import type { RecordOf, Stored } from '#common/core/records.ts'

type Fields = Omit<RecordOf<'CalendarExternalEvent'>, keyof Stored>

/** An event as an outside calendar says it, before it belongs to anybody here. */
export type OutsideEvent = Omit<
  Fields,
  'provider' | 'provider_account_id' | 'provider_calendar_id' | 'ririda_event_id' | 'ririda_event_type'
>

/** What an outside calendar holds of a meeting or task. */
export interface Copy {
  uid: string
  title: string
  agenda: string
  start_at: string
  end_at: string
  meeting_url: string
}

export interface Known {
  version: string | null
}

export type FoundCalendar = Omit<OutsideCalendar, 'selected' | 'is_default' | 'read_at'>

/** An outside account that somebody has connected, whoever runs it. What it refuses is a `ConnectionError`. */
export interface CalendarPort {
  listCalendars: (signal: AbortSignal) => Promise<FoundCalendar[]>
  /** What takes place between two instants. */
  readEvents: (calendar: string, from: Date, to: Date, signal: AbortSignal) => Promise<OutsideEvent[]>
  /** Writes a copy, in place of the one that we know if there is one. Answers its new version, if the provider says that. */
  write: (calendar: string, copy: Copy, known: Known | undefined, signal: AbortSignal) => Promise<string | null>
  remove: (calendar: string, uid: string, signal: AbortSignal) => Promise<void>
}
