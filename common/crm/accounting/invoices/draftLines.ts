import { minorDigitsOf } from '#common/core/currencies.ts'
import {
  addDecimals,
  compareDecimals,
  type Decimal,
  divideDecimal,
  multiplyDecimals,
  roundDecimal,
  subtractDecimals,
} from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { InvoicedLine } from '#common/crm/accounting/invoices/records.ts'
import { calculateQuotation } from '#common/crm/commercial/calculateQuotation.ts'
import { bpsToPercent } from '#common/crm/commercial/percents.ts'
import type { QuotationDuties } from '#common/crm/commercial/records.ts'
import { isSameProductUnit } from '#common/crm/products/units.ts'

/** What of a quotation can be invoiced: an item or a charge. */
export interface InvoiceableLine {
  id: string
  name: string
  unit?: string
  /** The product that it is, if it is one. */
  productId?: string
  quantity: Decimal
  /** Before discounts. */
  unitPrice: Decimal
  /** What was accepted on top of `net`: taxes and levies, in percent. */
  taxes: readonly Decimal[]
  /** The same as the quotation names them, whatever they are counted on: a discount changes nothing about that. */
  namedBps?: number
  /** The whole of it, after all discounts and without taxes. */
  net: Decimal
  /** It only makes up for what was invoiced before an amendment: how. */
  change?: Change
}

/** How an amendment changes what was invoiced before: its price, or how many pieces there are. */
export type Change = 'PRICE' | 'PIECES'
const endings = { PRICE: '~rise', PIECES: '~back' }

/** The id of a line that only makes up for earlier invoices of an item. */
export const lineOfChange = (id: string, change: Change) => `${id}${endings[change]}`

/** Which item a line of an invoice is about. */
export function readChange(line: string): { id: string; change?: Change } {
  const change = (['PRICE', 'PIECES'] as const).find(each => line.endsWith(endings[each]))
  return change ? { id: line.slice(0, -endings[change].length), change } : { id: line }
}

const least = (one: Decimal, other: Decimal) => (compareDecimals(one, other) < 0 ? one : other)

/** The items of a quotation, and its charges: otherwise nobody would invoice the shipping. */
export function invoiceableLines({
  snapshot,
  pricingSelections,
}: Pick<RecordOf<'CrmQuoteVersion'>, 'snapshot' | 'pricingSelections'>): InvoiceableLine[] {
  const { lines, charges = [] } = snapshot
  const calculated = calculateQuotation(snapshot as Parameters<typeof calculateQuotation>[0])
  return [
    ...lines.map((line, at) => {
      const { id, name, unit, quantity, unitPrice } = line
      const { net, ...taxed } = calculated.lines[at]!
      const productId = pricingSelections?.[at]?.productId
      const taxes = taxesOf(line, { net, ...taxed })
      return { id, name, unit, productId, quantity, unitPrice, net, taxes, namedBps: namedBpsOf(line) }
    }),
    ...charges.map((charge, at) => {
      const { id, label: name } = charge
      const { net, documentDiscount, ...taxed } = calculated.charges[at]!
      const unitPrice = addDecimals([net, documentDiscount])
      const taxes = taxesOf(charge, { net, ...taxed })
      return { id, name, quantity: '1', unitPrice, net, taxes, namedBps: namedBpsOf(charge) }
    }),
  ]
}

const namedBpsOf = ({ taxBps = 0, levyBps = 0 }: QuotationDuties) => taxBps + levyBps

/** An invoice knows taxes only on what is left after all discounts. */
function taxesOf(
  { taxBps, taxBase, levyBps, levyBase }: QuotationDuties,
  { net, tax, levy }: { net: Decimal; tax: Decimal; levy: Decimal },
) {
  const rate = (bps = 0, base: QuotationDuties['taxBase'] = 'DISCOUNTED_NET', amount: Decimal) => {
    if (base === 'DISCOUNTED_NET') return bpsToPercent(bps)
    return compareDecimals(net, '0') ? divideDecimal(multiplyDecimals(amount, '100'), net) : '0'
  }
  return [rate(taxBps, taxBase, tax), rate(levyBps, levyBase, levy)].filter(percent => compareDecimals(percent, '0'))
}

/** An amount with taxes of so many percent. */
export function withTaxes(amount: Decimal, taxes: readonly Decimal[], currency: string) {
  const due = taxes.map(percent => multiplyDecimals(amount, multiplyDecimals(percent, '0.01')))
  return addDecimals([amount, ...due.map(tax => roundDecimal(tax, minorDigitsOf(currency)))])
}

/** What the customer pays for an invoice, with the taxes that were chosen for it. */
export const payableOf = ({ lines, currency }: { lines: readonly InvoicedLine[]; currency: string }) =>
  addDecimals(lines.map(({ amount, taxRate }) => withTaxes(amount, taxRate ? [taxRate] : [], currency)))

export type Part = Pick<InvoicedLine, 'line' | 'quantity' | 'amount'>

/** How much of an item is taken already, and what that comes to. */
export function takenOf({ id }: Pick<InvoiceableLine, 'id'>, earlier: readonly Part[]) {
  const own = earlier.filter(({ line }) => line === id)
  return {
    quantity: addDecimals(['0', ...own.map(({ quantity }) => quantity)]),
    amount: addDecimals(['0', ...own.map(({ amount }) => amount)]),
  }
}

type NamedLine = Pick<InvoiceableLine, 'id' | 'name' | 'unit' | 'productId'>

/** By what two items are the same, the surest sign first. */
const signs: ((one: NamedLine, other: NamedLine) => boolean)[] = [
  // Quotations used to call their first item “first”, whatever it was.
  (one, other) => one.id === other.id && (one.id !== 'first' || one.name === other.name),
  (one, other) =>
    !!one.productId && one.productId === other.productId && isSameProductUnit(one.unit ?? '', other.unit ?? ''),
  (one, other) => one.name === other.name && isSameProductUnit(one.unit ?? '', other.unit ?? ''),
]
const isOtherProduct = (one: NamedLine, other: NamedLine) =>
  !!one.productId && !!other.productId && one.productId !== other.productId

/** Which items of two quotations are the same: those with one id, or else of one product, or else those that are called the same. */
export function matchLines<Line extends NamedLine, Other extends NamedLine>(
  lines: readonly Line[],
  others: readonly Other[],
) {
  const same = new Map<Line, Other>()
  const free = new Set(others)
  for (const isAlike of signs)
    for (const line of lines) {
      // Several can be alike: then they stand for each other in their order.
      const other = same.has(line)
        ? undefined
        : [...free].find(each => isAlike(line, each) && !isOtherProduct(line, each))
      if (!other) continue
      same.set(line, other)
      free.delete(other)
    }
  return same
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
  return [
    { quantity, price, isRounding: false },
    ...(compareDecimals(rest, '0') ? [{ quantity: '1', price: rest, isRounding: true }] : []),
  ]
}
