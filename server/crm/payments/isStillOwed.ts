import { compareDecimals } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { rialsOf } from '#common/crm/payments/rialsOf.ts'
import type { Reading } from '#server/core/feature.ts'
import { isRejected } from '#server/forms/shared/payments.ts'

/** Whether all the money that an order asks for is still owed. What a form asks for is as long as its answers are there, and not rejected. */
export async function isStillOwed(
  { resourceId, response_id, amount }: RecordOf<'PaymentOrder'>,
  c: Pick<Reading, 'list'>,
) {
  if (!resourceId) {
    const [response] = await c.list('FormResponse', { query: { id: response_id ?? '' }, limit: 1 })
    return !!response && !(await isRejected(response.id, c))
  }
  const [invoice] = await c.list('CrmAccountingResource', { query: { id: resourceId }, limit: 1 })
  const owed = invoice && rialsOf(invoice)
  return !!owed && compareDecimals(owed, amount) >= 0
}
