import { change, read } from '#common/core/functions.ts'
import type { DeliveryReport } from '#common/email/records.ts'

/** Takes a message back that has not been sent. What was written is a draft again. */
export const cancelOutgoing = change<(input: { outgoing_id: string }) => { draftId: string | null }>()

/** Sends a message after all that has missed its time by hours. */
export const sendOutgoingNow = change<(input: { outgoing_id: string }) => void>()

/** What has come back for a message that was sent. Anybody can forge such a report. */
export interface DeliveryFact extends DeliveryReport {
  /** Of the received mail that says so. */
  sourceId: string
  createdAt: string
}
export const readDeliveryFacts = read<(input: { outgoing_id: string }) => { items: DeliveryFact[] }>({ isDirect: true })
