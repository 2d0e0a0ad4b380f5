import type { Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Pay, Payout } from '#common/time/taskPay.ts'

export interface TimesheetSearch {
  /** Both days are part of it, where the clocks show this time zone. */
  from: Day
  to: Day
  timeZone: string
  /** Only the time of this person, by e-mail. */
  member?: string
}

/** The task that time was worked on, as far as the caller may know it. */
export interface WorkedTask {
  id: string
  /** Missing if it was deleted since, or is closed to them. */
  title?: string
  task_number?: number | null
  task_type?: string | null
  list_id?: string | null
  space_id?: string | null
  isClosedToMe?: boolean
}

export interface TimesheetTask {
  task: WorkedTask
  seconds: number
  /** How many people have worked on it in the period. */
  people: number
  payout: Payout | null
  /** For those who may see it, once somebody has said it. */
  pay?: Pay
}

export interface Timesheet {
  /** The caller sees the time of others too, and what tasks pay. */
  isWhole: boolean
  seconds: number
  billableSeconds: number
  /** One for each currency. */
  payouts: Payout[]
  /** A part of the tasks, those with the most time first. */
  tasks: TimesheetTask[]
  /** Who has worked in the period, by e-mail: also those who have left since. Nobody for whoever sees only their own time. */
  people: string[]
  /** How many of them there are in all. */
  total: number
  /** Of how many tasks nobody has said yet what they pay. */
  unpaid: number
}

export interface TimesheetEntry extends Pick<
  RecordOf<'TimeEntry'>,
  'id' | 'user_email' | 'start_at' | 'duration_seconds' | 'is_billable' | 'note' | 'source'
> {
  task: WorkedTask
  payout: Payout | null
  /** The caller may take it back. */
  isRemovable: boolean
}

export interface TimesheetEntries {
  entries: TimesheetEntry[]
  /** Where to go on, if there are more. */
  next: string | null
}
