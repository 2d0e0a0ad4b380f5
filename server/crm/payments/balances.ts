import { compareDecimals, multiplyDecimals, trimDecimal } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'

/** What people can pay in. */
export const units = ['TOMAN', 'IRR']

/** What is left to pay of an invoice, in whole rials. Nothing: that is unknown, no whole number, or other money. */
export function rialsOf(invoice: RecordOf<'CrmAccountingResource'>) {
  const { resourceType, is_open, outstanding, amountUnit, currency } = invoice
  const unit = (amountUnit || currency)?.toUpperCase()
  if (resourceType !== 'INVOICE' || !is_open || !outstanding || !units.includes(unit ?? '')) return
  const rials = trimDecimal(unit === 'TOMAN' ? multiplyDecimals(outstanding, '10') : outstanding)
  return /^[1-9]\d{0,14}$/.test(rials) ? rials : undefined
}

/** Whether all the money that an order asks for is still owed. What a form asks for is as long as its answers are there. */
export async function isStillOwed(
  { resourceId, response_id, amount }: RecordOf<'PaymentOrder'>,
  c: Pick<Reading, 'list'>,
) {
  if (!resourceId) return (await c.list('FormResponse', { query: { id: response_id ?? '' }, limit: 1 })).length > 0
  const [invoice] = await c.list('CrmAccountingResource', { query: { id: resourceId }, limit: 1 })
  const owed = invoice && rialsOf(invoice)
  return !!owed && compareDecimals(owed, amount) >= 0
}
