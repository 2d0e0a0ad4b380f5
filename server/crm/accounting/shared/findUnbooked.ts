import { codeOfUnit, isSameUnit } from '#common/core/currencies.ts'
import { addDecimals, type Decimal, multiplyDecimals, trimDecimal } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'
import { isBooked } from '#common/crm/payments/rialsOf.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'

const facts = [
  ...(['id', 'account_id', 'resourceType', 'is_open'] as const),
  ...(['outstanding', 'paid', 'total', 'amountUnit', 'currency'] as const),
]

/** What came online for an invoice, in its unit, and accounting still counts as owed. */
interface Unbooked extends Pick<RecordOf<'CrmAccountingResource'>, 'account_id' | 'amountUnit'> {
  invoice_id: string
  currency: string
  amount: Decimal
}

/** What was paid online for these invoices before accounting has seen it, as far as the caller may read them. */
export async function findUnbooked(query: SearchOf<'CrmAccountingResource'>['query'], c: Reading): Promise<Unbooked[]> {
  const open = toRecords(await c.lean('CrmAccountingResource', facts, { query: { ...query, is_open: true } }))
  if (!open.length) return []
  const paid = toRecords(
    await c.asSystem.lean('PaymentOrder', ['id', 'resourceId', 'amount', 'booked_before'], {
      query: { resourceId: open.map(({ id }) => id), state: 'PAID' },
    }),
  )
  const invoices = new Map(open.map(invoice => [invoice.id, invoice]))
  return paid.flatMap(order => {
    const invoice = invoices.get(order.resourceId ?? '')
    if (!invoice || isBooked(order, invoice)) return []
    const { account_id, amountUnit, currency } = invoice
    const amount = codeOfUnit(invoice) === 'TOMAN' ? multiplyDecimals(order.amount, '0.1') : order.amount
    return { invoice_id: invoice.id, account_id, amountUnit, currency: currency ?? '', amount }
  })
}

/** How much of it is counted in a unit. Nothing if there is none. */
export function sumUnbooked(
  unbooked: readonly Omit<Unbooked, 'invoice_id'>[],
  unit: { currency: string; amountUnit: string },
) {
  const amounts = unbooked.flatMap(each => (isSameUnit(each, unit) ? each.amount : []))
  return amounts.length ? trimDecimal(addDecimals(amounts)) : undefined
}
