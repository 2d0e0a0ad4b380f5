import type { Day } from '#common/core/days.ts'

export const SPRINT_CADENCES = ['7', '14', 'month', 'custom'] as const
export type SprintCadence = (typeof SPRINT_CADENCES)[number]

/** How the work of a space runs in sprints. Read it with `normalizeConfig`. */
export interface ScrumConfig {
  enabled: boolean
  cadence: SprintCadence
  /** How long a sprint is with the cadence "custom". */
  custom_days: number
  first_start_date: Day
  timezone: string
  /** The space whose sprint dates this one follows. */
  sync_space_id: string
  product_goal: string
  definition_of_done: string
  product_owner_email: string
  scrum_master_email: string
  team_emails: string[]
}

export const SCRUM_EVENT_TYPES = ['planning', 'daily', 'review', 'retrospective'] as const
export const SCRUM_EVENT_STATES = ['planned', 'recorded', 'cancelled'] as const

export interface ScrumEvent {
  id: string
  type: (typeof SCRUM_EVENT_TYPES)[number]
  /** Without one it has been held. */
  state?: (typeof SCRUM_EVENT_STATES)[number]
  date: Day
  notes: string
  meeting_id?: string | null
  doc_id?: string | null
  /** The event that this one replaces: none is ever changed. */
  supersedes_id?: string | null
}

/** A sprint of one list. The last one of a list is the current one, until it is closed. */
export interface ListCycle {
  id: string
  goal: string
  start: Day
  end: Day
  opened_at: string
  closed_at?: string | null
  closed_by?: string | null
  /** Its work has gone over to a sprint of the space. */
  reconciled_at?: string | null
}

export const SPRINT_STATUSES = ['planned', 'active', 'finished', 'cancelled'] as const

declare module '#common/core/records.ts' {
  interface Records {
    /** A sprint of a space. */
    Sprint: {
      space_id: string
      name: string
      goal?: string | null
      status: (typeof SPRINT_STATUSES)[number]
      /** Both days count. */
      start_date: Day
      end_date: Day
      timezone?: string | null
      started_at?: string | null
      finished_at?: string | null
      /** Who has finished it, or called it off. */
      closed_by?: string | null
      /** The sprint of another space whose dates it follows. */
      source_sprint_id?: string | null
      /** What it began with, and how it ended. */
      result?: { [Part in 'committed' | 'completed' | 'remaining']: { tasks: number; points: number } }
      ceremonies?: ScrumEvent[]
    }
    /**
     * What lay in the sprint of a list when it opened, and when it closed. Tasks that were done before it opened are no part
     * of it. Reports count with this, whatever becomes of the tasks later.
     */
    SprintBoundary: {
      list_id: string
      cycle_id: string
      boundary: 'open' | 'close'
      at: string
      tasks: { id: string; completed: boolean; points: number | null }[]
    }
  }
}
