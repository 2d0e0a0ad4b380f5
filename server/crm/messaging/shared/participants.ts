import type { RecordOf } from '#common/core/records.ts'
import { MOST_PARTICIPANTS } from '#common/crm/messaging/mail/records.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import type { Origin } from '#server/crm/messaging/shared/emailConnections.ts'

/** Who takes part in a record now, or in each of several. */
export const listParticipants = (record_id: string | string[], c: Pick<Reading, 'asSystem'>) =>
  c.asSystem.list('CrmParticipant', {
    query: { record_id, retired_at: null },
    limit: MOST_PARTICIPANTS * [record_id].flat().length,
  })

/** Whoever takes part in one record does so in what is made of it. */
export async function copyParticipants(from: string, record_id: string, c: Changing, origin: Origin = {}) {
  const [before, own] = await Promise.all([from, record_id].map(id => c.asSystem.get('CrmRecord', id)))
  const known = new Set((await listParticipants(record_id, c)).map(({ customer_id }) => customer_id))
  // Whose it is has a role there only if they had one in their own record.
  if (own!.customer_id !== before!.customer_id) known.add(own!.customer_id)
  for (const { customer_id, role, relationship_id } of await listParticipants(from, c))
    if (!known.has(customer_id))
      await c.asSystem.create('CrmParticipant', { record_id, customer_id, role, relationship_id, ...origin })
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
