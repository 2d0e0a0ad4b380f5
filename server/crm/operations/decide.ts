import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { serviceAction, servicePreview, ServicePreview } from '#common/crm/operations/functions.ts'
import { isTicketOver } from '#common/crm/records/recordLabels.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { readAgreed } from '#server/crm/operations/agreements/promises.ts'
import {
  agreedBefore,
  beginCommitment,
  changeCommitment,
  findCommitment,
  noteEvent,
  rebase,
  readOffer,
  resume,
  type ServiceOffer,
} from '#server/crm/operations/commitments.ts'
import { askedOther, noGoals, replyGone, reviewedOther, ticketOver } from '#server/crm/operations/errors.ts'
import { findReplies } from '#server/crm/operations/shared/offerReplies.ts'
import { recordResponse } from '#server/crm/operations/shared/replies.ts'
import { changeRecord } from '#server/crm/records/shared/changeRecord.ts'

export async function previewService(
  { record_id, account_id }: InputOf<typeof servicePreview>,
  c: Reading,
): Promise<ServicePreview> {
  const ticket = await c.get('CrmRecord', record_id)
  const now = new Date().toISOString()
  const agreed = account_id
    ? await readAgreed(c, account_id, ticket, now)
    : agreedBefore(await findCommitment(c, record_id))
  const offer = await readOffer(c, ticket, now, agreed)
  return { ...offer.goals, calendar: offer.calendar, reviewHash: hashOf(offer) }
}

const hashOf = ({ queue_id, goals, calendar }: ServiceOffer) => hashOfReview([queue_id, goals, calendar])

/** What somebody decides about the service time of a ticket, with their reason. */
export async function decide(
  {
    record_id,
    action,
    account_id,
    evidence,
    reviewHash,
    request_id,
    reply_id,
    asks_reply,
  }: InputOf<typeof serviceAction>,
  c: Changing,
) {
  let event: RecordOf<'CrmServiceEvent'> | undefined
  await changeRecord(
    record_id,
    async ticket => {
      if (ticket.kind !== 'TICKET' || isTicketOver(ticket.status)) throw ticketOver()
      if (action === 'RECORD_RESPONSE') {
        event = await recordResponse(c, record_id, { evidence, asks_reply })
        return {}
      }
      if (action === 'CONFIRM_REPLY') {
        event = await confirmReply(c, { record_id, request_id, reply_id, evidence })
        return {}
      }
      const now = new Date().toISOString()
      const last = await findCommitment(c, record_id)
      const current = last?.ended_at ? undefined : last
      const agreement = account_id ? await readAgreed(c, account_id, ticket, now) : undefined
      const agreed = agreement ?? agreedBefore(last)
      const offer = await readOffer(c, ticket, now, agreed)
      if (hashOf(offer) !== reviewHash) throw reviewedOther()
      if (current) await rebase(c, current, offer, now)
      const commitment = current ?? (await beginCommitment(c, ticket, last, agreed))
      if (!commitment) throw noGoals()
      if (agreement)
        await c.asSystem.create('CrmServicePromise', {
          account_id: account_id!,
          record_id,
          version: agreement.version,
          ...agreement.goals,
          evidence,
        })
      // Not all who read the ticket know of the agreement.
      event = await noteEvent(c, commitment, current ? 'REBASED' : 'ENROLLED', agreement ? {} : { evidence })
      return {}
    },
    c,
  )
  return event!
}

/** What the customer was asked, if the ticket waits for that. */
export async function findRequest(c: Pick<Reading, 'asSystem'>, record_id: string) {
  const commitment = await findCommitment(c, record_id)
  const id = commitment?.ended_at ? null : commitment?.paused_request_id
  return id ? c.asSystem.get('CrmServiceEvent', id) : undefined
}

interface Confirmed {
  record_id: string
  request_id?: string
  reply_id?: string
  evidence: string
}

/** Time goes on from when the answer came. */
async function confirmReply(c: Changing, { record_id, request_id, reply_id, evidence }: Confirmed) {
  const request = await findRequest(c, record_id)
  if (!request || request.id !== request_id) throw askedOther()
  const replies = await findReplies({ record_id, since: request.created_date }, c)
  const reply = replies.find(({ id }) => id === reply_id)
  if (!reply) throw replyGone()
  const current = (await findCommitment(c, record_id))!
  const runs = resume(current, reply.at)
  await changeCommitment(c, current, { runs, paused_request_id: null }, new Date().toISOString())
  return noteEvent(c, current, 'REPLY_CONFIRMED', { evidence, received_at: reply.at })
}
