import { expect, test } from 'vitest'
import { findApprovalReasons } from '#common/crm/commercial/approval/findApprovalReasons.ts'
import type { ApprovalCondition, ApprovalRules } from '#common/crm/commercial/approval/records.ts'
import type { DocumentDiscount, PricingSelection } from '#common/crm/commercial/records.ts'

const rules: ApprovalRules = {
  enabled: true,
  timezone: '',
  conditionMode: 'ANY',
  approvalMode: 'ANY',
  allowSelfApproval: false,
  documentRules: null,
  conditions: [],
  reviewers: [],
}
const pass = { name: 'Pass', unit: 'item', quantity: '10', unitPrice: '300', discountBps: 1000, taxBps: 0 }
const fromBook: PricingSelection = { sourceKind: 'PRICE_BOOK', productId: 'pass' }
const offered = { currency: 'EUR', total: '2700', lines: [pass], pricingSelections: [fromBook] }
const above = (discountBps: number): ApprovalCondition => ({ kind: 'DISCOUNT_ABOVE', discountBps })
const off = (kind: DocumentDiscount['kind'], value: string) => ({ documentDiscount: { kind, value } })

test.each<[string, ApprovalCondition, Partial<Parameters<typeof findApprovalReasons>[1]>, boolean]>([
  ['the price of a book', { kind: 'MANUAL_OVERRIDE' }, {}, false],
  ['a typed price', { kind: 'MANUAL_OVERRIDE' }, { pricingSelections: [{ ...fromBook, sourceKind: 'MANUAL' }] }, true],
  [
    'another tax',
    { kind: 'MANUAL_OVERRIDE' },
    { pricingSelections: [{ ...fromBook, overrideReason: 'Abroad' }] },
    true,
  ],
  ['an item that is no product', { kind: 'MANUAL_OVERRIDE' }, { pricingSelections: [{ sourceKind: 'MANUAL' }] }, true],
  ['just as much off as is allowed', above(1000), {}, false],
  ['10 % off, and 5 % of the rest', above(1449), off('PERCENT', '5'), true],
  ['the same where that is allowed', above(1450), off('PERCENT', '5'), false],
  ['a cent more off the whole', above(1450), off('AMOUNT', '135.01'), true],
  [
    'off the others alone',
    above(1000),
    { ...off('PERCENT', '5'), lines: [{ ...pass, documentDiscountEligible: false }] },
    false,
  ],
  ['the total that is asked for', { kind: 'TOTAL_AT_LEAST', total: '2700.00', currency: 'EUR' }, {}, true],
  ['less than that', { kind: 'TOTAL_AT_LEAST', total: '2700.01', currency: 'EUR' }, {}, false],
  ['a total that nobody can compare', { kind: 'TOTAL_AT_LEAST', total: '9000', currency: 'USD' }, {}, true],
])('%s', (_, condition, change, isNeeded) => {
  expect(!!findApprovalReasons({ ...rules, conditions: [condition] }, { ...offered, ...change })).toBe(isNeeded)
})

test.for([
  ['2000', true],
  ['9000', false],
] as const)('of limits in several currencies, the one of the quotation decides: %s', ([total, isNeeded]) => {
  const conditions: ApprovalCondition[] = [
    { kind: 'TOTAL_AT_LEAST', total, currency: 'EUR' },
    { kind: 'TOTAL_AT_LEAST', total: '1', currency: 'USD' },
  ]
  for (const conditionMode of ['ANY', 'ALL'] as const)
    expect(!!findApprovalReasons({ ...rules, conditions, conditionMode }, offered)).toBe(isNeeded)
})

test('all conditions together, every quotation, and none', () => {
  const conditions = [above(100), { kind: 'TOTAL_AT_LEAST', total: '9000', currency: 'EUR' } as const]
  expect(findApprovalReasons({ ...rules, conditions }, offered)).toHaveLength(1)
  expect(findApprovalReasons({ ...rules, conditions, conditionMode: 'ALL' }, offered)).toBeUndefined()
  expect(findApprovalReasons(rules, offered)).toEqual([])
  expect(findApprovalReasons({ ...rules, enabled: false }, offered)).toBeUndefined()
})
