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
  findCommitment,
  noteEvent,
  rebase,
  readOffer,
  type ServiceOffer,
} from '#server/crm/operations/commitments.ts'
import { noGoals, reviewedOther, ticketOver } from '#server/crm/operations/errors.ts'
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
  { record_id, action, account_id, evidence, reviewHash }: InputOf<typeof serviceAction>,
  c: Changing,
) {
  let event: RecordOf<'CrmServiceEvent'> | undefined
  await changeRecord(
    record_id,
    async ticket => {
      if (ticket.kind !== 'TICKET' || isTicketOver(ticket.status)) throw ticketOver()
      if (action === 'RECORD_RESPONSE') {
        event = await recordResponse(c, record_id, evidence)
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
