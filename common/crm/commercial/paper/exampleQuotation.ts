/*
 * Builds an invented quotation in euros from a number of items and the caller's words. What would
 * be typed goes through `calculateQuotation`, so the sums keep its rules, and the results are
 * merged back by position.
 */
import { calculateQuotation } from '#common/crm/commercial/calculateQuotation.ts'
import type { QuotationDocument } from '#common/crm/commercial/records.ts'

/** How many items the example has with which somebody tries a template. */
export const EXAMPLES = { SHORT: 2, THREE: 12, LONG: 60 } as const
export type ExampleSize = keyof typeof EXAMPLES

interface ExampleWords {
  title: string
  issuer: string
  customer: string
  /**
   * Gets the place of the item, counted from 1.
   */
  item: (at: number) => string
  description: string
  unit: string
  charge: string
  terms: string
}

/** A quotation that nobody has written, for a look at a template. */
export function exampleQuotation(size: ExampleSize, words: ExampleWords): QuotationDocument {
  // The remainders vary the rows: quantities run from 1 to 4 and start again, and the first of
  // every three items has 5% off.
  const lines = Array.from({ length: EXAMPLES[size] }, (_, at) => ({
    id: String(at + 1),
    name: words.item(at + 1),
    ...(at % 5 === 0 && { description: words.description }),
    unit: words.unit,
    quantity: String((at % 4) + 1),
    unitPrice: String(120 + at * 15),
    discountBps: at % 3 ? 0 : 500,
    taxBps: 1000,
  }))
  const charges = [{ id: 'charge', label: words.charge, basis: 'FIXED' as const, amount: '120', taxBps: 1000 }]
  // Comes off the items only, as the charge does not set `documentDiscountEligible`: for SHORT, 5%
  // of 114 + 270 is 19.20.
  const documentDiscount = { kind: 'PERCENT' as const, value: '5' }
  const typed = { currency: 'EUR', lines, charges, documentDiscount }
  const sums = calculateQuotation(typed)
  return {
    ...typed,
    calculationVersion: 3,
    title: words.title,
    issuer: { name: words.issuer },
    customer: { name: words.customer },
    terms: words.terms,
    validUntil: '2030-01-31',
    lines: lines.map((line, at) => ({ ...line, ...sums.lines[at]! })),
    charges: charges.map((charge, at) => ({ ...charge, ...sums.charges[at]! })),
    breakdown: sums.breakdown,
    total: sums.total,
  }
}
