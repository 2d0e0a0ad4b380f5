import { addDecimals, type Decimal, multiplyDecimals, roundDecimal } from '#common/core/decimals.ts'
import type { QuotationBreakdown, TypedQuotation, TypedQuoteLine } from '#common/crm/commercial/records.ts'

/** Those that are not paid in hundredths. Browsers do not agree on all of them, and a sum is the same everywhere. */
const places: { [currency: string]: number } = {
  ...Object.fromEntries(
    'BIF CLP DJF GNF IRR ISK JPY KMF KRW PYG RWF UGX VND VUV XAF XOF XPF'.split(' ').map(c => [c, 0]),
  ),
  ...Object.fromEntries('BHD IQD JOD KWD LYD OMR TND'.split(' ').map(c => [c, 3])),
}
export const minorDigitsOf = (currency: string) => places[currency] ?? 2

const minus = (one: Decimal, other: Decimal) => addDecimals([one, multiplyDecimals(other, '-1')])

function calculateLine({ quantity, unitPrice, discountBps, taxBps }: TypedQuoteLine, digits: number) {
  const rate = (amount: Decimal, bps: number) =>
    roundDecimal(multiplyDecimals(amount, multiplyDecimals(String(bps), '0.0001')), digits)
  const gross = roundDecimal(multiplyDecimals(quantity, unitPrice), digits)
  const lineDiscount = rate(gross, discountBps)
  const net = minus(gross, lineDiscount)
  const tax = rate(net, taxBps)
  return { gross, lineDiscount, net, tax, total: addDecimals([net, tax]) }
}

/**
 * What a quotation comes to: shown while somebody types, and repeated by the server. Each line is rounded, half up, as its currency is
 * paid, and every sum adds up what stands there: whoever checks it with a pencil comes to the same.
 */
export function calculateQuotation({ currency, lines }: Pick<TypedQuotation, 'currency' | 'lines'>) {
  const digits = minorDigitsOf(currency)
  const calculated = lines.map(line => calculateLine(line, digits))
  const sum = (part: keyof (typeof calculated)[number]) => addDecimals(calculated.map(line => line[part]))
  const breakdown: QuotationBreakdown = {
    gross: sum('gross'),
    lineDiscount: sum('lineDiscount'),
    documentDiscount: '0',
    net: sum('net'),
    charges: '0',
    tax: sum('tax'),
    levy: '0',
  }
  return { lines: calculated, breakdown, total: sum('total') }
}

/** More than this no quotation comes to, and no record of the CRM holds. */
export const isQuotable = (total: Decimal) => /^\d{1,15}(\.|$)/.test(total)
