import {
  addDecimals,
  compareDecimals,
  type Decimal,
  divideDecimal,
  multiplyDecimals,
  roundDecimal,
  subtractDecimals,
} from '#common/core/decimals.ts'
import type { InvoicedLine } from '#common/crm/accounting/invoices/records.ts'
import { calculateQuotation, minorDigitsOf } from '#common/crm/commercial/calculateQuotation.ts'
import type { QuotationDocument } from '#common/crm/commercial/records.ts'

/** What of a quotation can be invoiced: an item or a charge. */
export interface InvoiceableLine {
  id: string
  name: string
  unit?: string
  quantity: Decimal
  /** The whole of it, after all discounts and without taxes. */
  net: Decimal
  /** An amendment has raised the price of what was invoiced before: this is the difference. */
  isRise?: boolean
}

export const riseOf = (id: string) => `${id}~rise`

const least = (one: Decimal, other: Decimal) => (compareDecimals(one, other) < 0 ? one : other)

/** The items of a quotation, and its charges: otherwise nobody would invoice the shipping. */
export function invoiceableLines(document: QuotationDocument): InvoiceableLine[] {
  const { lines, charges = [] } = document
  const calculated = calculateQuotation(document as Parameters<typeof calculateQuotation>[0])
  return [
    ...lines.map(({ id, name, unit, quantity }, at) => ({ id, name, unit, quantity, net: calculated.lines[at]!.net })),
    ...charges.map(({ id, label }, at) => ({ id, name: label, quantity: '1', net: calculated.charges[at]!.net })),
  ]
}

export type Part = Pick<InvoicedLine, 'line' | 'quantity' | 'amount'>

/** How much of an item is taken already, and what that comes to. */
export function takenOf({ id }: Pick<InvoiceableLine, 'id'>, earlier: readonly Part[]) {
  const own = earlier.filter(({ line }) => line === id)
  return {
    quantity: addDecimals(['0', ...own.map(({ quantity }) => quantity)]),
    amount: addDecimals(['0', ...own.map(({ amount }) => amount)]),
  }
}

/** Quotations used to call their first item “first”, whatever it was. */
const isSame = (one: InvoiceableLine, other: InvoiceableLine) =>
  one.id === other.id && (one.id !== 'first' || one.name === other.name)

/** Which item of another quotation is the same: the one with its id, or else the one that is called so. */
export function findSameLine(
  line: InvoiceableLine,
  lines: readonly InvoiceableLine[],
  others: readonly InvoiceableLine[],
) {
  const same = others.find(other => isSame(line, other))
  if (same) return same
  // Several can have one name: then they stand for each other in their order.
  const alike = (all: readonly InvoiceableLine[], known: readonly InvoiceableLine[]) =>
    all.filter(each => each.name === line.name && each.unit === line.unit && !known.some(other => isSame(each, other)))
  return alike(others, lines)[alike(lines, others).indexOf(line)]
}

/** What one piece costs, as its currency is paid. */
const priceOf = ({ net, quantity }: InvoiceableLine, currency: string) =>
  roundDecimal(divideDecimal(net, quantity), minorDigitsOf(currency))

/**
 * What a part of an item comes to, so that all parts add up to the whole: the last one takes what rounding has left. Nothing if there is
 * not that much any more.
 */
export function amountOf(line: InvoiceableLine, quantity: Decimal, earlier: readonly Part[], currency: string) {
  const taken = takenOf(line, earlier)
  const left = subtractDecimals(line.quantity, addDecimals([taken.quantity, quantity]))
  const rest = subtractDecimals(line.net, taken.amount)
  if (compareDecimals(left, '0') < 0) return
  if (!compareDecimals(left, '0')) return rest
  return least(roundDecimal(multiplyDecimals(priceOf(line, currency), quantity), minorDigitsOf(currency)), rest)
}

/** The same for an accounting system, which multiplies prices itself: what that does not come to stands in a line of its own. */
export function pricesOf({ quantity, amount }: Part, currency: string) {
  const digits = minorDigitsOf(currency)
  const price = roundDecimal(divideDecimal(amount, quantity), digits)
  const rest = subtractDecimals(amount, roundDecimal(multiplyDecimals(price, quantity), digits))
  return [{ quantity, price }, ...(compareDecimals(rest, '0') ? [{ quantity: '1', price: rest }] : [])]
}
