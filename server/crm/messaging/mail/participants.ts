import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/messaging/mail/functions.ts'
import { MOST_PARTICIPANTS } from '#common/crm/messaging/mail/records.ts'
import type { Changing, Followed } from '#server/core/feature.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { reachSender } from '#server/crm/messaging/mail/connections.ts'
import { participantThere, tooManyParticipants } from '#server/crm/messaging/mail/errors.ts'
import { listParticipants } from '#server/crm/messaging/shared/participants.ts'
import { changeRecord, checkCustomer } from '#server/crm/records/shared/changeRecord.ts'

/** How one customer is related to another at this moment, whichever of their profiles say so. */
async function findRelationship(ids: readonly string[], others: readonly string[], c: Changing) {
  const known = await c.asSystem.list('CrmRelationship', { query: { customer_ids: [...ids], ended_at: null } })
  return known.find(({ customer_ids }) => customer_ids.some(id => others.includes(id)))?.id ?? null
}

export async function saveParticipant(
  { record_id, customer_id, role, revision, source_id }: InputOf<typeof functions.saveParticipant>,
  c: Changing,
) {
  // Of two who add the same customer at once, the second one waits here.
  const record = await changeRecord(record_id, () => ({}), c)
  const [ids, others] = await Promise.all([
    findProfileIds(customer_id, c),
    findProfileIds(record.customer_id, c.asSystem),
  ])
  const [known] = await c.asSystem.list('CrmParticipant', { query: { record_id, customer_id: ids } })
  if (known && !known.retired_at && !revision) throw participantThere()
  await checkCustomer(customer_id, c)
  if (source_id) await reachSender(customer_id, await c.get('RetrievedMessage', source_id, { projection: 'row' }), c)
  // The customer whose record it is can have a role there too, such as deciding: nobody is related to themselves.
  const relationship_id = others.includes(customer_id) ? null : await findRelationship(ids, others, c)
  if (known) return c.asSystem.update('CrmParticipant', known.id, { role, relationship_id, retired_at: null }, revision)
  if ((await listParticipants(record_id, c)).length === MOST_PARTICIPANTS) throw tooManyParticipants(MOST_PARTICIPANTS)
  return c.asSystem.create('CrmParticipant', { record_id, customer_id, role, relationship_id })
}

export async function retireParticipant(
  { participant_id, revision }: InputOf<typeof functions.retireParticipant>,
  c: Changing,
) {
  const { record_id } = await c.get('CrmParticipant', participant_id)
  await changeRecord(record_id, () => ({}), c)
  return c.asSystem.update('CrmParticipant', participant_id, { retired_at: new Date().toISOString() }, revision)
}

/**
 * Somebody has corrected whose record it is: whoever was taken for that, and had a role as such, gets no more mail about it. They can be restored,
 * as somebody at the company whose it is now.
 */
export async function retireFormerCustomers(changes: Followed<'CrmRecord'>[], system: Changing) {
  for (const { id: record_id, changed, workspaceId } of changes) {
    const { from, to } = changed.customer_id ?? {}
    if (!from || !to) continue
    const c = system.systemIn(workspaceId)
    const former = await findProfileIds(from, c)
    if (former.includes(to)) continue
    for (const { id } of await c.list('CrmParticipant', {
      query: { record_id, customer_id: former, retired_at: null },
    }))
      await c.update('CrmParticipant', id, { retired_at: new Date().toISOString() })
  }
}
