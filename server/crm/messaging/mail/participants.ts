import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/crm/messaging/mail/functions.ts'
import { MOST_PARTICIPANTS } from '#common/crm/messaging/mail/records.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { participantThere, tooManyParticipants } from '#server/crm/messaging/mail/errors.ts'
import { changeRecord, checkCustomer } from '#server/crm/records/shared/changeRecord.ts'

/** Who takes part in a record now. */
export const listParticipants = (record_id: string, c: Pick<Reading, 'asSystem'>) =>
  c.asSystem.list('CrmParticipant', { query: { record_id, retired_at: null }, limit: MOST_PARTICIPANTS })

/** How one customer is related to another at this moment, whichever of their profiles say so. */
async function findRelationship(ids: readonly string[], others: readonly string[], c: Changing) {
  const known = await c.asSystem.list('CrmRelationship', { query: { customer_ids: [...ids], ended_at: null } })
  return known.find(({ customer_ids }) => customer_ids.some(id => others.includes(id)))?.id ?? null
}

export async function saveParticipant(
  { record_id, customer_id, role, revision }: InputOf<typeof functions.saveParticipant>,
  c: Changing,
) {
  // Of two who add the same customer at once, the second one waits here.
  const record = await changeRecord(record_id, () => ({}), c)
  const [ids, others] = await Promise.all([
    findProfileIds(customer_id, c),
    findProfileIds(record.customer_id, c.asSystem),
  ])
  const [known] = await c.asSystem.list('CrmParticipant', { query: { record_id, customer_id: ids } })
  if (others.includes(customer_id) || (known && !known.retired_at && !revision)) throw participantThere()
  await checkCustomer(customer_id, c)
  const relationship_id = await findRelationship(ids, others, c)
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

/** Whoever takes part in one record does so in what is made of it. */
export async function copyParticipants(from: string, record_id: string, c: Changing) {
  for (const { customer_id, role, relationship_id } of await listParticipants(from, c))
    await c.asSystem.create('CrmParticipant', { record_id, customer_id, role, relationship_id })
}

/** Those whose relationship to the customer of the record has ended since. */
export async function findDoubtful(participants: readonly RecordOf<'CrmParticipant'>[], c: Pick<Reading, 'asSystem'>) {
  const ids = participants.flatMap(({ relationship_id }) => relationship_id ?? [])
  if (!ids.length) return new Set<string>()
  const holding = await c.asSystem.list('CrmRelationship', { query: { id: ids, ended_at: null }, limit: ids.length })
  const isHolding = new Set(holding.map(({ id }) => id))
  return new Set(
    participants.flatMap(({ id, relationship_id }) => (relationship_id && !isHolding.has(relationship_id) ? id : [])),
  )
}
