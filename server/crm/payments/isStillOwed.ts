import { compareDecimals } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { rialsOf } from '#common/crm/payments/rialsOf.ts'
import type { Reading } from '#server/core/feature.ts'

/** Whether all the money that an order asks for is still owed. What a form asks for always is. */
export async function isStillOwed({ resourceId, amount }: RecordOf<'PaymentOrder'>, c: Pick<Reading, 'list'>) {
  if (!resourceId) return true
  const [invoice] = await c.list('CrmAccountingResource', { query: { id: resourceId }, limit: 1 })
  const owed = invoice && rialsOf(invoice)
  return !!owed && compareDecimals(owed, amount) >= 0
}
