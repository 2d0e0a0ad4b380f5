import { codeOfUnit } from '#common/core/currencies.ts'
import {
  addDecimals,
  compareDecimals,
  type Decimal,
  multiplyDecimals,
  subtractDecimals,
  trimDecimal,
} from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'

/** The units in which people can pay online. Accounting calls rials by their name or by their code. */
export const payableUnits = ['TOMAN', 'RIAL', 'IRR']

/** What accounting says of an invoice that is to be paid. */
export type Owed = Pick<
  RecordOf<'CrmAccountingResource'>,
  'resourceType' | 'is_open' | 'outstanding' | 'paid' | 'total' | 'amountUnit' | 'currency'
>

const toRials = (amount: Decimal, invoice: Owed) =>
  trimDecimal(codeOfUnit(invoice) === 'TOMAN' ? multiplyDecimals(amount, '10') : amount)

/** What is left to pay of an invoice, in whole rials. Nothing: that is unknown, no whole number, or other money. */
export function rialsOf(invoice: Owed) {
  const { resourceType, is_open, outstanding } = invoice
  if (resourceType !== 'INVOICE' || !is_open || !outstanding || !payableUnits.includes(codeOfUnit(invoice))) return
  const rials = toRials(outstanding, invoice)
  return /^[1-9]\d{0,14}$/.test(rials) ? rials : undefined
}

/** What accounting knows as paid of an invoice, in rials. */
export function paidRialsOf(invoice: Owed) {
  const { paid, total, outstanding } = invoice
  const known = paid ?? (total && outstanding && subtractDecimals(total, outstanding))
  return known ? toRials(known, invoice) : undefined
}

/** Whether accounting has seen what was paid online. Before that, what it says to be owed may be the same money. */
export function isBooked(
  { amount, booked_before }: Pick<RecordOf<'PaymentOrder'>, 'amount' | 'booked_before'>,
  invoice: Owed,
) {
  const paid = paidRialsOf(invoice)
  if (booked_before && paid) return compareDecimals(paid, addDecimals([booked_before, amount])) >= 0
  return compareDecimals(rialsOf(invoice) ?? '0', amount) < 0
}
