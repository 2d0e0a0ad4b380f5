import { multiplyDecimals, trimDecimal } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'

/** The units in which people can pay online. Accounting calls rials by their name or by their code. */
export const payableUnits = ['TOMAN', 'RIAL', 'IRR']

/** What accounting says of an invoice that is to be paid. */
export type Owed = Pick<
  RecordOf<'CrmAccountingResource'>,
  'resourceType' | 'is_open' | 'outstanding' | 'amountUnit' | 'currency'
>

/** What is left to pay of an invoice, in whole rials. Nothing: that is unknown, no whole number, or other money. */
export function rialsOf(invoice: Owed) {
  const { resourceType, is_open, outstanding, amountUnit, currency } = invoice
  const unit = (amountUnit || currency)?.toUpperCase()
  if (resourceType !== 'INVOICE' || !is_open || !outstanding || !payableUnits.includes(unit ?? '')) return
  const rials = trimDecimal(unit === 'TOMAN' ? multiplyDecimals(outstanding, '10') : outstanding)
  return /^[1-9]\d{0,14}$/.test(rials) ? rials : undefined
}
