import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/market/commerce/functions.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { saveKnown } from '#server/crm/market/saveKnown.ts'
import { checkCustomer } from '#server/crm/records/shared/changeRecord.ts'

export async function associateStoreBuyer(
  { revision, ...buyer }: InputOf<typeof functions.associateStoreBuyer>,
  c: Changing,
) {
  const { connection_id, buyer_id, customer_id } = buyer
  await c.get('CrmCommerceConnection', connection_id)
  await checkCustomer(customer_id, c)
  await waitForTurn(c.queries, `buyer ${connection_id} ${buyer_id}`)
  const [known] = await c.asSystem.list('CrmStoreBuyer', { query: { connection_id, buyer_id } })
  return saveKnown('CrmStoreBuyer', known, buyer, revision, c)
}
