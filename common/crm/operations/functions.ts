import type { WorkCalendar } from '#common/calendar/workTime.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'
import type { ServiceAction } from '#common/crm/operations/records.ts'
import type { ServiceGoals } from '#common/crm/operations/serviceGoals.ts'

export interface ServicePreview extends Omit<ServiceGoals, 'serviceCalendar'> {
  calendar: WorkCalendar
  /** Stands for all that this says: the decision is refused if something has changed since. */
  reviewHash: string
}

/** What a ticket would get now from its queue, or from the agreement of a service account. */
export const servicePreview = read<(input: { record_id: string; account_id?: string }) => ServicePreview>({
  isDirect: true,
})

/** An open ticket, and what its customer was promised. */
export interface AgentQueueCase {
  id: string
  ticket: RecordOf<'CrmRecord'>
  commitment?: RecordOf<'CrmServiceCommitment'>
}

/** All open tickets that the caller reads, or only their own: the next deadline first, and the oldest of those without one. */
export const getAgentQueue =
  read<(input: { isMine?: boolean; after?: string | null; limit?: number }) => Page<AgentQueueCase>>()

/** What the customer of a ticket has written on some channel. */
export interface CustomerReply {
  id: string
  at: string
  text: string
}
/** What may answer what a customer was asked last: the ticket waits for that. */
export const listCustomerReplies = read<(input: { record_id: string }) => CustomerReply[]>({ staleIfError: false })

export const serviceAction = change<
  (input: {
    record_id: string
    action: ServiceAction
    /** The service account whose agreement it gets, with `REBASE`. */
    account_id?: string
    evidence: string
    reviewHash?: string
    /** What was asked, and the message that answers it, with `CONFIRM_REPLY`. */
    request_id?: string
    reply_id?: string
    /** The recorded response asks the customer for something. */
    asks_reply?: boolean
  }) => RecordOf<'CrmServiceEvent'>
>()
