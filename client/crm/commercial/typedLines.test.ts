import { expect, test } from 'vitest'
import {
  findRisen,
  firstLine,
  newLine,
  priceLine,
  toDocument,
  toTypedLines,
  type TypedLine,
  withProduct,
} from '#client/crm/commercial/typedLines.ts'
import type { ProductPrices } from '#common/crm/commercial/pricing/priceSources.ts'
import type { QuotationDocument, StoredPricing, TypedQuoteLine } from '#common/crm/commercial/records.ts'

/** A pass is 300. This customer has it for 270 from 10 on, with 5 % off and 9 % tax. */
const band = { minQuantity: '0', maxQuantity: null, unitPrice: '300', discountBps: 0, taxBps: 0 }
const product = { id: 'pass', name: 'Pass', code: '', kind: 'GOODS' as const, unit: 'item', archived: false }
const book = { id: 'wholesale', name: 'Wholesale', version: 1 }
const own = { ...band, minQuantity: '10', unitPrice: '270', discountBps: 500, taxBps: 900, book, isAssigned: true }
const prices: ProductPrices = {
  product,
  sources: [
    { ...own, sourceKind: 'PRICE_BOOK' },
    { ...band, sourceKind: 'DEFAULT_PRODUCT' },
  ],
}
const pass = withProduct({ ...newLine('item', { tax: '7' }), key: 'pass' }, product)

test.for<[string, Partial<TypedLine>, shown: string]>([
  ['a few have the price of the catalogue, and the tax of the others', {}, '300 0 7 DEFAULT_PRODUCT'],
  ['many have all that belongs to the price of the customer', { quantity: '10' }, '270 5 9 PRICE_BOOK'],
  ['a discount that somebody types needs no reason', { quantity: '10', discount: '8' }, '270 8 9 PRICE_BOOK'],
  ['another tax does', { quantity: '10', tax: '0', hasOwnTax: true }, '270 5 0 PRICE_BOOK?'],
  ['so does the catalogue', { quantity: '10', source: { sourceKind: 'DEFAULT_PRODUCT' } }, '300 0 7 DEFAULT_PRODUCT?'],
  [
    'and a typed price, with the discount and tax of the other',
    { quantity: '10', source: { sourceKind: 'MANUAL' }, unitPrice: '250' },
    '250 5 9 MANUAL?',
  ],
  [
    'a book that has none for so many gives way',
    { source: { sourceKind: 'PRICE_BOOK', bookId: 'wholesale' } },
    '300 0 7 DEFAULT_PRODUCT',
  ],
])('%s', ([, patch, shown]) => {
  const { unitPrice, discount, tax, selection, needsReason } = priceLine({ ...pass, ...patch }, prices)
  expect(`${unitPrice} ${discount} ${tax} ${selection.sourceKind}${needsReason ? '?' : ''}`).toBe(shown)
})

const open = (line: Partial<TypedQuoteLine>, pricing: StoredPricing) => {
  const offered = { name: 'Pass', unit: 'item', quantity: '10', unitPrice: '300', discountBps: 0, taxBps: 0, ...line }
  const snapshot = { lines: [{ id: 'pass', ...offered }] } as QuotationDocument
  return { snapshot, lines: toTypedLines({ snapshot, pricingSelections: [{ productId: 'pass', ...pricing }] }) }
}

test.for<[string, Partial<TypedQuoteLine>, StoredPricing, shown: string]>([
  [
    'a chosen book goes on, with its discount',
    { discountBps: 2000 },
    { sourceKind: 'PRICE_BOOK', bookId: 'sale', listed: { discountBps: 2000, taxBps: 0 }, isUsual: false },
    '300 20 0 sale',
  ],
  [
    'so it does if it was saved before anybody noted which price is usual',
    { discountBps: 2000 },
    { sourceKind: 'PRICE_BOOK', bookId: 'sale', listed: { discountBps: 2000, taxBps: 0 } },
    '300 20 0 sale',
  ],
  [
    'another discount of the book is named',
    { discountBps: 1000 },
    { sourceKind: 'PRICE_BOOK', bookId: 'sale', listed: { discountBps: 1000, taxBps: 0 }, isUsual: false },
    '300 20 0 sale, changed',
  ],
  [
    'the usual price follows what the customer has now, and says so',
    {},
    { sourceKind: 'DEFAULT_PRODUCT', listed: { discountBps: 0, taxBps: 0 }, isUsual: true },
    '270 5 9 wholesale, changed',
  ],
  [
    'what somebody has typed stays',
    { discountBps: 1500, taxBps: 500 },
    {
      sourceKind: 'PRICE_BOOK',
      bookId: 'sale',
      listed: { discountBps: 1000, taxBps: 0 },
      isUsual: false,
      overrideReason: 'Abroad',
    },
    '300 15 5 sale',
  ],
])('in a new version %s', ([, line, pricing, shown]) => {
  const { snapshot, lines } = open(line, pricing)
  const sale = { ...band, discountBps: 2000, book: { ...book, id: 'sale' }, sourceKind: 'PRICE_BOOK' as const }
  const now = { ...prices, sources: [...prices.sources, sale] }
  const { unitPrice, discount, tax, selection } = priceLine(lines[0]!, now)
  const isChanged = findRisen(lines, new Map([['pass', now]]), snapshot).length > 0
  expect(`${unitPrice} ${discount} ${tax} ${selection.bookId}${isChanged ? ', changed' : ''}`).toBe(shown)
})

test.for<[string, agreed: Partial<TypedQuoteLine>, quantity: string, isChanged: boolean]>([
  ['dearer than agreed', { quantity: '7', unitPrice: '250' }, '7', true],
  ['still dearer when it is more of them', { quantity: '7', unitPrice: '250' }, '9', true],
  ['dearer while no quantity stands there', { quantity: '7', unitPrice: '250' }, '', true],
  ['as agreed', { quantity: '7' }, '9', false],
  ['as agreed, but for how its unit is written', { quantity: '7', unit: 'Item' }, '9', false],
  ['cheaper only because it is more of them', { quantity: '7' }, '10', false],
])('an item that is %s', ([, agreed, quantity, isChanged]) => {
  const { snapshot, lines } = open(agreed, { sourceKind: 'DEFAULT_PRODUCT', listed: { discountBps: 0, taxBps: 0 } })
  const typed = lines.map(line => ({ ...line, quantity }))
  expect(findRisen(typed, new Map([['pass', prices]]), snapshot)).toEqual(
    isChanged ? [{ name: 'Pass', before: '250' }] : [],
  )
})

test('the first item of a new quotation gets its id from the server, as no other may have it', () => {
  const save = (line: TypedLine) => {
    const quote = { title: '', customer_id: '', currency: 'EUR', validUntil: '', terms: '', charges: [] }
    const lines = [priceLine({ ...line, name: 'Website', unitPrice: '1' })]
    return toDocument({ ...quote, lines, documentDiscount: { kind: 'PERCENT', value: '0' } })!.document.lines[0]!.id
  }
  expect([save(firstLine('item')), save(newLine('item'))]).toEqual([undefined, expect.any(String)])
})

test('what was saved opens as it was typed, and saves the same again', () => {
  const typed: TypedLine[] = [
    { ...pass, quantity: '10', discount: '8' },
    { ...pass, key: 'dear', quantity: '10', source: { sourceKind: 'MANUAL' }, unitPrice: '250', overrideReason: 'Old' },
    {
      ...newLine('hour'),
      key: 'help',
      name: 'Help',
      unitPrice: '80',
      discountAmount: '5',
      levy: '1',
      taxBase: 'GROSS',
    },
  ]
  const save = (lines: TypedLine[]) =>
    toDocument({
      title: '',
      customer_id: '',
      currency: 'EUR',
      validUntil: '',
      terms: '',
      charges: [],
      documentDiscount: { kind: 'PERCENT', value: '0' },
      lines: lines.map(line => priceLine(line, line.productId ? prices : undefined)),
    })!
  const { document, pricingSelections } = save(typed)
  // As the server keeps it.
  const listed = { discountBps: 500, taxBps: 900 }
  const stored = pricingSelections.map((each, at): StoredPricing => ({
    ...each,
    ...(each.productId && { listed }),
    isUsual: at === 0,
  }))
  const opened = toTypedLines({ snapshot: document as unknown as QuotationDocument, pricingSelections: stored })
  expect(opened.map(({ discount, hasOwnTax, source }) => [discount, hasOwnTax, source?.sourceKind])).toEqual([
    ['8', undefined, undefined],
    [undefined, undefined, 'MANUAL'],
    ['0', undefined, undefined],
  ])
  expect(save(opened)).toEqual({ document, pricingSelections })
})
