import { change } from '#common/core/functions.ts'
import type { MeetingPlan } from '#common/meetings/functions.ts'

/** What somebody wants done, or talked about, for a lead, deal, ticket or quotation. */
export interface NewWork {
  record_id: string
  kind: 'Task' | 'Meeting'
  title: string
  /** Of a meeting, its agenda. */
  description?: string
  /** Who does it, or who is invited: by e-mail. */
  people?: string[]
  /** When it stands in the calendar. A meeting always does. */
  time?: Pick<MeetingPlan, 'start_date' | 'start_time' | 'timezone' | 'duration_minutes'>
  /** Documents and files that belong to it. Who may read them stays as it is. */
  files?: { entity: 'Doc' | 'DocumentEntry'; id: string }[]

  /** Of a task. */
  list_id?: string
  priority?: string
  due_date?: string | null
  custom_fields_values?: Record<string, unknown>
  /** The meeting from which it follows. Whoever names one has to have `approved` that. */
  source_meeting_id?: string
  approved?: boolean
  /**
   * It is to win back a customer who is not content: "HEALTH" if that follows from how it stands with them, or the id of a form that they
   * have answered. Or it follows from a call, whose id it is. There is one such task for each.
   */
  recovers?: string
}

/** Makes a task, or a meeting with its invitations, that belongs to a record: all of it, or nothing. */
export const createConnectedWork = change<(input: NewWork) => { kind: NewWork['kind']; id: string }>({ cooldownMs: 0 })
