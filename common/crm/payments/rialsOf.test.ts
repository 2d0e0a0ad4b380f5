/*
 * Checks which open invoices rialsOf turns into whole rials, and which give undefined.
 */
import { expect, test } from 'vitest'
import { rialsOf } from '#common/crm/payments/rialsOf.ts'

// 1250.5 toman times 10 is 12505, but 1250.5 rials stay a fraction and give undefined.
test.for([
  ['1250', 'TOMAN', 'IRR', '12500'],
  ['1250.5', 'toman', 'IRR', '12505'],
  ['1250', 'RIAL', 'IRR', '1250'],
  ['1250.00', null, 'IRR', '1250'],
  ['1250.5', 'RIAL', 'IRR', undefined],
  ['1250', 'EUR', 'EUR', undefined],
  ['0', 'TOMAN', 'IRR', undefined],
] as const)('of %s %s (%s) people pay %s rials', ([outstanding, amountUnit, currency, rials]) =>
  expect(rialsOf({ resourceType: 'INVOICE', is_open: true, outstanding, amountUnit, currency })).toBe(rials),
)
