import { expect, test } from 'vitest'
import { addDecimals, trimDecimal } from '#common/core/decimals.ts'
import { calculateQuotation } from '#common/crm/commercial/calculateQuotation.ts'
import { bpsToPercent, percentToBps } from '#common/crm/commercial/percents.ts'
import type { TypedCharge, TypedQuotation, TypedQuoteLine } from '#common/crm/commercial/records.ts'

const sum = (
  currency: string,
  ...lines: [quantity: string, unitPrice: string, discountBps?: number, taxBps?: number][]
) =>
  calculateQuotation({
    currency,
    lines: lines.map(([quantity, unitPrice, discountBps = 0, taxBps = 0]) => ({
      name: 'Pass',
      unit: 'item',
      quantity,
      unitPrice,
      discountBps,
      taxBps,
    })),
  })

test.for([
  [
    'a discount comes off before the tax',
    sum('EUR', ['120', '300', 1250, 1000]),
    ['36000.00', '4500.00', '3150.00', '34650.00'],
  ],
  ['half a cent is a whole one', sum('EUR', ['3', '0.335']), ['1.01', '0.00', '0.00', '1.01']],
  [
    'a third of the tax is rounded in each line',
    sum('EUR', ['1', '0.05', 0, 900], ['1', '0.06', 0, 900]),
    ['0.11', '0.00', '0.01', '0.12'],
  ],
  ['rial have no parts', sum('IRR', ['1.5', '333', 1250, 900]), ['500', '63', '39', '476']],
  ['dinars have thousandths', sum('KWD', ['1', '0.0005', 0, 500]), ['0.001', '0.000', '0.000', '0.001']],
  [
    'no digit of a large one is lost',
    sum('EUR', ['3', '33333333333333.33', 1, 0]),
    ['99999999999999.99', '10000000000.00', '0.00', '99989999999999.99'],
  ],
  ['nothing is free', sum('EUR'), ['0', '0', '0', '0']],
] as const)('%s', ([, { breakdown, total }, wanted]) => {
  expect([breakdown.gross, breakdown.lineDiscount, breakdown.tax, total]).toEqual(wanted)
})

/** Two passes for 100, a boat for 50, and shipping. */
const trip = (
  patch: Partial<TypedQuotation>,
  pass: Partial<TypedQuoteLine> = {},
  shipping: Partial<TypedCharge> = {},
) =>
  calculateQuotation({
    currency: 'EUR',
    lines: [
      { name: 'Pass', unit: 'item', quantity: '2', unitPrice: '100', discountBps: 1000, taxBps: 1000, ...pass },
      { name: 'Boat', unit: 'item', quantity: '1', unitPrice: '50', discountBps: 0, taxBps: 1000 },
    ],
    charges: [{ label: 'Shipping', basis: 'FIXED', amount: '20', taxBps: 1000, ...shipping }],
    ...patch,
  })
const percent = (value: string) => ({ documentDiscount: { kind: 'PERCENT' as const, value } })
const amount = (value: string) => ({ documentDiscount: { kind: 'AMOUNT' as const, value } })

test.for([
  // gross, lineDiscount, documentDiscount, net, charges, tax, levy, total
  ['a charge bears its tax', trip({}), '250 20 0 230 20 25 0 275'],
  ['a discount of the whole leaves charges alone', trip(percent('10')), '250 20 23 207 20 22.7 0 249.7'],
  [
    'unless they take part: its row tells of the items only',
    trip(amount('25'), {}, { documentDiscountEligible: true }),
    '250 20 23 207 18 22.5 0 247.5',
  ],
  ['an item can be left out', trip(percent('10'), { documentDiscountEligible: false }), '250 20 5 225 20 24.5 0 269.5'],
  ['a discount can be an amount', trip({}, { discountAmount: '150.5' }), '250 150.5 0 99.5 20 11.95 0 131.45'],
  [
    'tax and levy each come from the amount that their basis names',
    trip(percent('10'), { taxBase: 'GROSS', levyBps: 100, levyBase: 'ITEM_NET' }),
    '250 20 23 207 20 26.5 1.8 255.3',
  ],
  ['what is exempt bears none', trip({}, { taxBase: 'EXEMPT' }), '250 20 0 230 20 7 0 257'],
  [
    'a charge can be a rate on the items before their discounts',
    trip({}, {}, { basis: 'LINE_GROSS', rateBps: 1000 }),
    '250 20 0 230 25 25.5 0 280.5',
  ],
  ['or after them', trip({}, {}, { basis: 'LINE_NET', rateBps: 1000 }), '250 20 0 230 23 25.3 0 278.3'],
  ['no discount leaves less than nothing', trip(amount('9999')), '250 20 230 0 20 2 0 22'],
] as const)('%s', ([, { breakdown, total }, wanted]) => {
  expect([...Object.values(breakdown), total].map(trimDecimal).join(' ')).toBe(wanted)
})

test('the shares of a discount add up to it, whatever is rounded, and none is more than its item', () => {
  const prices = ['0.01', '0.05', '33.33', '0.01', '66.67', '0']
  const lines = prices.map(unitPrice => ({ name: '', unit: '', quantity: '1', unitPrice, discountBps: 0, taxBps: 0 }))
  for (const value of ['0.01', '0.04', '10', '99.99', '100.07']) {
    const { lines: calculated } = calculateQuotation({ currency: 'EUR', lines, ...amount(value) })
    expect(Number(addDecimals(calculated.map(each => each.documentDiscount)))).toBe(Number(value))
    expect(calculated.filter(({ net }) => Number(net) < 0)).toEqual([])
  }
})

test('a discount that is more than what it comes off is named', () => {
  const found = [trip(amount('230')), trip(amount('230.01')), trip(percent('101')), trip({}, { discountAmount: '201' })]
  expect(found.map(each => each.excessiveDiscount)).toEqual([undefined, 'document', 'document', 0])
})

test('percentages have two places, and no discount is more than everything', () => {
  const typed = ['0', '0.05', '12.5', '9.', '100', '100.01', '12.345', '-1', '']
  expect(typed.map(percentToBps)).toEqual([0, 5, 1250, 900, 10_000, undefined, undefined, undefined, undefined])
  expect([0, 5, 50, 100, 1250, 10_000].map(bpsToPercent)).toEqual(['0', '0.05', '0.5', '1', '12.5', '100'])
})
