import { cleanup, render } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { QuotationDocumentView } from '#client/crm/commercial/shared/QuotationDocumentView.tsx'
import type { QuotationDocument, QuotationLine } from '#common/crm/commercial/records.ts'

afterEach(cleanup)
httpClient.transport = () => new Promise(() => {}) // nobody has chosen how amounts read

const line: QuotationLine = {
  id: 'pass',
  name: 'Pass',
  unit: 'item',
  quantity: '2',
  unitPrice: '1000',
  discountBps: 1250,
  lineDiscount: '250',
  taxBps: 0,
  total: '1750',
}
const breakdown = {
  gross: '2000',
  lineDiscount: '250',
  documentDiscount: '0',
  net: '1750',
  charges: '0',
  tax: '0',
  levy: '0',
}
const plain: QuotationDocument = {
  calculationVersion: 1,
  title: 'Spring order',
  issuer: 'Quay',
  customer: { name: 'Linden' },
  currency: 'IRR',
  lines: [line],
  breakdown,
  total: '1750',
  terms: '',
}
const presentation = { lineKinds: [], attributes: [] }
const withLine = (patch: Partial<QuotationLine>) => ({ lines: [{ ...line, ...patch }] })

function read(patch: Partial<QuotationDocument>) {
  const { container } = render(<QuotationDocumentView document={{ ...plain, ...patch }} />)
  return container.textContent!
}

test.for<[string, Partial<QuotationDocument>, shown: string[], hidden: string[]]>([
  [
    'a plain one says only what it has',
    {},
    ['Quay', 'Linden', '12.5%', 'Document discount0', 'Levy0', '1,750 IRR'],
    ['Official number', 'Valid through', 'Seller', 'Goods', 'Service', 'Levy '],
  ],
  ['its last day reads as everywhere', { validUntil: '2027-01-05' }, ['Valid through (Gregorian): 5 Jan 2027'], []],
  ['an item without a unit leaves no gap', withLine({ unit: '', taxBps: 1000 }), [' · Tax 10%'], ['· ·']],
  ['a discount that is an amount shows as one', withLine({ discountAmount: '250' }), ['250'], ['12.5%']],
  [
    'a basis that nobody has chosen is the usual one',
    withLine({ taxBase: 'EXEMPT' }),
    ['Tax basis: Exempt · Levy basis: After all discounts'],
    [],
  ],
  [
    'also where only that of the levy was chosen',
    withLine({ levyBase: 'GROSS' }),
    ['Tax basis: After all discounts · Levy basis: Before discounts'],
    [],
  ],
  [
    'a levy and the bases show where there are some',
    withLine({ levyBps: 100, taxBase: 'GROSS', levyBase: 'EXEMPT', documentDiscountEligible: false }),
    ['Levy 1%', 'Tax basis: Before discounts · Levy basis: Exempt', 'Excluded from document discount'],
    [],
  ],
  [
    'toman stand in place of the rial that are stored',
    {
      presentation: {
        ...presentation,
        displayUnit: 'TOMAN',
        seller: 'Ada',
        money: { currency: 'TOMAN', total: '175', lines: [{ unitPrice: '100', total: '175' }], breakdown },
        lineKinds: [{ lineId: 'pass', kind: 'SERVICE' }],
        attributes: [{ lineId: 'pass', key: 'colour', label: 'Colour' }],
      },
    },
    [
      'Stored currency: IRR · Shown in toman, exactly one tenth of rial.',
      '175 toman',
      'Service',
      'Colour: —',
      'Seller: Ada',
    ],
    ['1,750 IRR'],
  ],
  [
    'a charge says on what it is',
    { charges: [{ id: 'ship', label: 'Shipping', basis: 'LINE_GROSS', rateBps: 500, total: '100' }] },
    ['Shipping', 'Charge basis: Items before discounts · 5%'],
    [],
  ],
])('%s', ([, patch, shown, hidden]) => {
  const text = read(patch)
  expect(shown.filter(each => !text.includes(each))).toEqual([])
  expect(hidden.filter(each => text.includes(each))).toEqual([])
})
