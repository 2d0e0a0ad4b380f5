import type { Day } from '#common/core/days.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Makes a second ticket for the same customer of what is a matter of its own, with the same people. Answers the new one. */
export const splitTicket =
  change<(input: { record_id: string; title: string; description: string }) => RecordOf<'CrmRecord'>>()

/** Closes a ticket in favour of another one. Both keep what they have. The revisions are what the person has seen of them. */
export const mergeTicket =
  change<
    (input: {
      record_id: string
      revision?: string
      target_id: string
      target_revision?: string
    }) => RecordOf<'CrmRecord'>
  >()

/**
 * Archives a ticket that was split off, or reopens one that was merged. What has come since stays where it is, and so it does
 * not matter what has become of the other ticket. `queue_id`: where a merged one goes on, if its own queue was archived meanwhile.
 */
export const undoTicketComposition =
  change<
    (input: {
      record_id: string
      revision?: string
      operation: 'SPLIT' | 'MERGE'
      queue_id?: string
    }) => RecordOf<'CrmRecord'>
  >()

/** What somebody has worked for a record: on the tasks that are connected with it, as far as they may open these. */
export interface ServiceEffort {
  seconds: number
  billableSeconds: number
  /** The newest of it. */
  entries: {
    id: string
    task_id: string
    task_title: string
    start_at: string
    seconds: number
    is_billable: boolean
  }[]
  hasMore: boolean
  /** All of those tasks: when one of them changes, this may too. */
  task_ids: string[]
}

/** The caller's own effort. Both days count, as the clocks of UTC have them. */
export const getServiceEffort = read<(input: { record_id: string; from: Day; to: Day }) => ServiceEffort>()
