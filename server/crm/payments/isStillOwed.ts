import { compareDecimals } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { rialsOf } from '#common/crm/payments/rialsOf.ts'
import type { Reading } from '#server/core/feature.ts'
import { findOverInvoicedBy } from '#server/crm/accounting/shared/findOverInvoiced.ts'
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
  if (!owed || compareDecimals(owed, amount) < 0) return false
  // Nobody is asked for what they no longer agree to: accounting lowers one of these invoices first.
  return !(await findOverInvoicedBy([invoice], c)).length
}
