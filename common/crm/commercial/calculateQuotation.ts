import { minorDigitsOf } from '#common/core/currencies.ts'
import {
  addDecimals,
  compareDecimals,
  type Decimal,
  divideDecimal,
  multiplyDecimals,
  roundDecimal,
  subtractDecimals,
  trimDecimal,
} from '#common/core/decimals.ts'
import type { QuotationBreakdown, QuotationDuties, TypedQuotation } from '#common/crm/commercial/records.ts'

const placesIn = (amount: Decimal) => amount.split('.')[1]?.length ?? 0
/** With as many places as this currency has, or more if the amount has them. */
export const inPlacesOf = (currency: string, amount: Decimal) =>
  roundDecimal(amount, Math.max(placesIn(amount), minorDigitsOf(currency)))

/** It costs parts of what is paid at least: only sums are rounded. */
export const hasFinerPrice = (currency: string, prices: readonly Decimal[]) =>
  prices.some(price => placesIn(trimDecimal(price)) > minorDigitsOf(currency))

/** No discount takes more than there is. */
const capped = (discount: Decimal, most: Decimal) => {
  const isTooMuch = compareDecimals(discount, most) > 0
  return { isTooMuch, discount: isTooMuch ? most : discount }
}

type Calculated = Pick<TypedQuotation, 'currency' | 'lines' | 'documentDiscount' | 'charges'>

/**
 * What a quotation comes to: shown while somebody types, and repeated by the server. Each amount is rounded, half up, as its currency is
 * paid, and every sum adds up what stands there: whoever checks it with a pencil comes to the same.
 */
export function calculateQuotation({ currency, lines, documentDiscount, charges = [] }: Calculated) {
  const digits = minorDigitsOf(currency)
  const round = (amount: Decimal) => roundDecimal(amount, digits)
  const rate = (amount: Decimal, bps = 0) => (bps ? round(multiplyDecimals(amount, String(bps / 10_000))) : round('0'))

  const items = lines.map(line => {
    const gross = round(multiplyDecimals(line.quantity, line.unitPrice))
    const off = line.discountAmount == null ? rate(gross, line.discountBps) : round(line.discountAmount)
    const { isTooMuch, discount: lineDiscount } = capped(off, gross)
    return { line, gross, lineDiscount, isTooMuch, net: subtractDecimals(gross, lineDiscount) }
  })
  const bases = {
    LINE_GROSS: addDecimals(items.map(({ gross }) => gross)),
    LINE_NET: addDecimals(items.map(({ net }) => net)),
  }
  const extras = charges.map(charge => {
    const { basis, amount = '0', rateBps } = charge
    return { charge, net: basis === 'FIXED' ? round(amount) : rate(bases[basis], rateBps) }
  })

  const takesPart = [
    ...items.map(({ line, net }) => (line.documentDiscountEligible === false ? '0' : net)),
    ...extras.map(({ charge, net }) => (charge.documentDiscountEligible ? net : '0')),
  ]
  const whole = addDecimals(takesPart)
  const { kind, value = '0' } = documentDiscount ?? {}
  const off = round(kind === 'PERCENT' ? multiplyDecimals(whole, multiplyDecimals(value, '0.01')) : value)
  const { isTooMuch, discount } = capped(off, whole)
  const shares = shareOut(discount, takesPart, whole, digits)

  const finish = (duties: QuotationDuties, gross: Decimal, itemNet: Decimal, documentDiscount: Decimal) => {
    const net = subtractDecimals(itemNet, documentDiscount)
    const from = { GROSS: gross, ITEM_NET: itemNet, DISCOUNTED_NET: net, EXEMPT: '0' }
    const tax = rate(from[duties.taxBase ?? 'DISCOUNTED_NET'], duties.taxBps)
    const levy = rate(from[duties.levyBase ?? 'DISCOUNTED_NET'], duties.levyBps)
    return { documentDiscount, net, tax, levy, total: addDecimals([net, tax, levy]) }
  }
  const finished = {
    lines: items.map(({ line, gross, lineDiscount, net }, at) => ({
      gross,
      lineDiscount,
      ...finish(line, gross, net, shares[at]!),
    })),
    charges: extras.map(({ charge, net }, at) => finish(charge, net, net, shares[items.length + at]!)),
  }
  const all = [...finished.lines, ...finished.charges]
  const breakdown: QuotationBreakdown = {
    gross: bases.LINE_GROSS,
    lineDiscount: addDecimals(items.map(({ lineDiscount }) => lineDiscount)),
    documentDiscount: addDecimals(finished.lines.map(({ documentDiscount }) => documentDiscount)),
    net: addDecimals(finished.lines.map(({ net }) => net)),
    charges: addDecimals(finished.charges.map(({ net }) => net)),
    tax: addDecimals(all.map(({ tax }) => tax)),
    levy: addDecimals(all.map(({ levy }) => levy)),
  }
  const at = items.findIndex(({ isTooMuch }) => isTooMuch)
  return {
    ...finished,
    breakdown,
    total: addDecimals(all.map(({ total }) => total)),
    /** Which discount is more than what it comes off: that of an item, by its place, or that of the document. */
    excessiveDiscount: at >= 0 ? at : isTooMuch ? ('document' as const) : undefined,
  }
}

/** Each has the difference between two running totals, both rounded: so the shares add up, and none is more than its part. */
function shareOut(amount: Decimal, parts: readonly Decimal[], whole: Decimal, digits: number) {
  if (!compareDecimals(amount, '0')) return parts.map(() => roundDecimal('0', digits))
  let running = '0'
  let before = '0'
  return parts.map(part => {
    running = addDecimals([running, part])
    const until = roundDecimal(divideDecimal(multiplyDecimals(amount, running), whole), digits)
    const share = subtractDecimals(until, before)
    before = until
    return share
  })
}

/** More than this no quotation comes to, and no record of the CRM holds. */
export const isQuotable = (total: Decimal) => /^\d{1,15}(\.|$)/.test(total)
