import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/market/commerce/functions.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { stale, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

export async function associateStoreBuyer(
  { revision, ...buyer }: InputOf<typeof functions.associateStoreBuyer>,
  c: Changing,
) {
  const { connection_id, buyer_id, customer_id } = buyer
  await c.get('CrmCommerceConnection', connection_id)
  if ((await c.get('CrmCustomer', customer_id)).archived_at)
    throw wrongInput('Nobody works with this customer any more.')
  await waitForTurn(c.queries, `buyer ${connection_id} ${buyer_id}`)
  const [known] = await c.asSystem.list('CrmStoreBuyer', { query: { connection_id, buyer_id } })
  if (!known) return c.asSystem.create('CrmStoreBuyer', buyer)
  // Whoever did not know of it would replace what a colleague has just said.
  if (!revision) throw stale()
  return c.asSystem.update('CrmStoreBuyer', known.id, { customer_id }, revision)
}
