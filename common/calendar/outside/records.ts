import type { CalendarProvider } from '#common/calendar/events/records.ts'
import type { ConnectionState } from '#common/connections/connectionState.ts'

/** One of the calendars that an outside account holds. */
export interface OutsideCalendar {
  id: string
  summary: string
  background_color?: string | null
  primary?: boolean
  writable: boolean
  /** Its events show. */
  selected: boolean
  /** Meetings and tasks are copied to this one. */
  is_default?: boolean
  /** Another one once something in it has changed, if the provider says that. */
  version?: string | null
  /** When all of it was read last. */
  read_at?: string | null
}

/**
 * "caldav" and "graph" are read and written; of a "subscription" the provider reads a link of ours, and nothing comes back.
 */
export type CalendarCapability = 'caldav' | 'graph' | 'subscription'

declare module '#common/core/records.ts' {
  interface Records {
    /** An outside account whose calendars somebody has connected. What opens it is kept as a secret. */
    CalendarConnection: ConnectionState & {
      provider: CalendarProvider
      capabilities: CalendarCapability[]
      /** What is new here is copied there by itself. */
      auto_push_enabled: boolean
      /** By which the provider knows the person. */
      provider_user_email?: string | null
      calendars: OutsideCalendar[]
      last_pull_at?: string | null
    }
  }
}
