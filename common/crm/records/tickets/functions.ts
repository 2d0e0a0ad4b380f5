import { change } from '#common/core/functions.ts'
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
 * not matter what has become of the other ticket.
 */
export const undoTicketComposition =
  change<(input: { record_id: string; revision?: string; operation: 'SPLIT' | 'MERGE' }) => RecordOf<'CrmRecord'>>()
