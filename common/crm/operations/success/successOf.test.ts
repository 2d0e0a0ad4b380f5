/*
 * Runs successOf on tables of facts at one fixed moment, and checks both the indicators in their
 * set order and the worst state among them.
 */
import { expect, test } from 'vitest'
import { type SuccessFacts, successOf } from '#common/crm/operations/success/successOf.ts'

const at = { now: '2026-06-10T12:00:00.000Z', today: '2026-06-10' }

// Open tasks are HEALTHY from today plus 8 days: 2026-06-18 is, 2026-06-17 alone would be WATCH.
// Renewals look 60 days ahead, to noon on 2026-08-09, so 2026-08-01 is WATCH.
test.for<[SuccessFacts, indicators: string[], health?: string]>([
  [{}, []],
  [{ tasks: [] }, ['ONBOARDING HEALTHY'], 'HEALTHY'],
  [{ tasks: [null, '2026-06-18'] }, ['ONBOARDING HEALTHY'], 'HEALTHY'],
  [{ tasks: ['2026-06-10'] }, ['ONBOARDING WATCH'], 'WATCH'],
  [{ tasks: ['2026-06-17', '2026-06-09'] }, ['ONBOARDING AT_RISK'], 'AT_RISK'],
  [{ tickets: [null], coverage: ['ELIGIBLE', 'SUSPENDED'] }, ['TICKETS HEALTHY', 'COVERAGE HEALTHY'], 'HEALTHY'],
  [{ tickets: ['2026-06-10T11:59:00.000Z'] }, ['TICKETS AT_RISK'], 'AT_RISK'],
  [{ coverage: ['ELIGIBLE'], renews_at: '2026-08-01T00:00:00.000Z' }, ['COVERAGE HEALTHY', 'RENEWAL WATCH'], 'WATCH'],
  [
    { coverage: ['OUTSIDE_VALIDITY'], renews_at: '2026-06-01T00:00:00.000Z' },
    ['COVERAGE AT_RISK', 'RENEWAL AT_RISK'],
    'AT_RISK',
  ],
])('of %j follows %j', ([facts, expected, worst]) => {
  const { indicators, health } = successOf(facts, at)
  expect(indicators.map(({ kind, state }) => `${kind} ${state}`)).toEqual(expected)
  expect(health).toBe(worst)
})
