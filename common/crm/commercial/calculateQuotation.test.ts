import { expect, test } from 'vitest'
import { calculateQuotation } from '#common/crm/commercial/calculateQuotation.ts'
import { bpsToPercent, percentToBps } from '#common/crm/commercial/percents.ts'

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

test('percentages have two places, and no discount is more than everything', () => {
  const typed = ['0', '0.05', '12.5', '9.', '100', '100.01', '12.345', '-1', '']
  expect(typed.map(percentToBps)).toEqual([0, 5, 1250, 900, 10_000, undefined, undefined, undefined, undefined])
  expect([0, 5, 50, 100, 1250, 10_000].map(bpsToPercent)).toEqual(['0', '0.05', '0.5', '1', '12.5', '100'])
})
