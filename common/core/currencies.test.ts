import { expect, test } from 'vitest'
import { isSameUnit } from '#common/core/currencies.ts'

test.for([
  ['IRR', 'RIAL', true],
  ['IRR', 'irr', true],
  ['IRR', 'TOMAN', false],
  ['IRR', null, true],
  ['EUR', 'IRR', false],
] as const)('%s in %s can be added to rials: %s', ([currency, amountUnit, isSame]) => {
  expect(isSameUnit({ currency, amountUnit }, { currency: 'IRR', amountUnit: 'IRR' })).toBe(isSame)
})
