import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/customers/functions.ts'
import { kindBeside, MOST_RELATIONSHIPS, type RelationshipRole, rolesFor } from '#common/crm/customers/relationships.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden, wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { customerArchived, sameCustomer, tooManyRelationships } from '#server/crm/customers/errors.ts'
import { findProfileIds, findProfiles } from '#server/crm/customers/shared/findProfiles.ts'

/** What holds in this role from any of these profiles to any of the others. */
export async function findRelationships(
  own: readonly string[],
  other: readonly string[],
  role: RelationshipRole,
  c: Pick<Reading, 'asSystem'>,
) {
  const listBetween = (from_id: readonly string[], to_id: readonly string[]) =>
    c.asSystem.list('CrmRelationship', { query: { from_id: [...from_id], to_id: [...to_id], role, ended_at: null } })
  const found = await listBetween(own, other)
  // This one holds both ways.
  return role === 'RELATED_TO' ? [...found, ...(await listBetween(other, own))] : found
}

/** Connects two customers, or ends that. Doing the same again changes nothing. */
export async function relate(
  { customer_id, to_customer_id, role, linked }: InputOf<typeof functions.relate>,
  c: Changing,
) {
  const managesHierarchy = c.caller.standing === 'MANAGE' || !!c.caller.isOwner
  if (role === 'BRANCH_OF' && !managesHierarchy) throw forbidden()
  // Two who connect the same customers at once would not see each other.
  await waitForTurn(c.queries, `relationships of ${c.caller.workspace}`)
  if (!linked) {
    // Customers who were combined may each have brought the same along: people see it once, and it ends as one.
    const [own, others] = await Promise.all([customer_id, to_customer_id].map(id => findProfileIds(id, c.asSystem)))
    const end = { ended_at: new Date().toISOString(), ended_by: c.caller.email }
    for (const { id, from_id, to_id } of await findRelationships(own!, others!, role, c)) {
      await c.check('CrmCustomer', own!.includes(from_id) ? from_id : to_id, 'EDIT')
      await c.asSystem.update('CrmRelationship', id, end)
    }
    return { customer_id }
  }
  const [own, others] = await Promise.all([findProfiles(customer_id, c), findProfiles(to_customer_id, c)])
  const [ownIds, otherIds] = [own.map(({ id }) => id), others.map(({ id }) => id)]
  if (otherIds.includes(customer_id)) throw sameCustomer()
  if ((await findRelationships(ownIds, otherIds, role, c)).length) return { customer_id }
  const [customer, other] = [own[0], others[0]]
  if (customer.archived_at ?? other.archived_at) throw customerArchived()
  const kind = kindBeside(role)
  if (!rolesFor(customer.kind, managesHierarchy).includes(role) || (kind && other.kind !== kind))
    throw wrongInput('These customers can not be related like this.')
  if (role === 'BRANCH_OF' && (await findRelationships(otherIds, ownIds, role, c)).length)
    throw wrongInput('These customers can not be related like this.')
  for (const id of [customer_id, to_customer_id]) {
    const own = { query: { customer_ids: id, ended_at: null }, limit: MOST_RELATIONSHIPS }
    if ((await c.asSystem.list('CrmRelationship', own)).length === MOST_RELATIONSHIPS)
      throw tooManyRelationships(MOST_RELATIONSHIPS)
  }
  const between = { from_id: customer_id, to_id: to_customer_id, customer_ids: [customer_id, to_customer_id] }
  await c.asSystem.create('CrmRelationship', { ...between, role })
  return { customer_id }
}
