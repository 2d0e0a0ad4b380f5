import { expect, test } from 'vitest'
import type { EngagementWeight } from '#common/crm/sales/scoring/records.ts'
import { scoreLead } from '#common/crm/sales/scoring/scoreLead.ts'

const now = new Date('2026-03-31T12:00:00.000Z')
const daysAgo = (days: number) => new Date(now.getTime() - days * 86_400_000).toISOString()
const held = { 'record.own_boats': 5, 'customer.kind': 'COMPANY' }
const facts = {
  factOf: ({ field }: { field: string }) => ({ is: held[field as keyof typeof held] }),
  me: '',
  now,
  timeZone: 'UTC',
}

test('what is met gives its points, and what takes some away does so too', () => {
  const conditions = [
    { field: 'record.own_boats', op: 'at_least', value: '5', points: 30 },
    { field: 'record.own_boats', op: 'at_most', value: 4, points: 100 },
    { field: 'customer.kind', op: 'is', value: 'COMPANY', points: -12 },
    { field: 'lead.source', op: 'is_not_empty', value: '', points: 7 },
  ].map((condition, at) => ({ ...condition, id: `${at}` }))
  const { score, explanation } = scoreLead({ conditions, engagement: [] }, facts, { CREATED: [], CUSTOMER_REPLY: [] })
  expect(explanation.map(({ points }) => points)).toEqual([30, 0, -12, 0])
  expect(score).toBe(18)
})

test.each<[string, Partial<EngagementWeight>, ages: number[], score: number]>([
  ['halves with each half-life, and rounds half up', {}, [30], 3],
  ['ends with its window, that day included', { windowDays: 30 }, [30, 31], 3],
  ['counts only the newest', { maxEvents: 1 }, [60, 0, 30], 5],
  ['takes nothing that is still to come for more than it is worth', {}, [-10], 5],
  ['rounds half up below zero too', { points: -5 }, [30], -2],
])('what has happened %s', (_, weight, ages, score) => {
  const engagement = [
    { event: 'CREATED' as const, points: 5, halfLifeDays: 30, windowDays: 90, maxEvents: 10, ...weight },
  ]
  expect(
    scoreLead({ conditions: [], engagement }, facts, { CREATED: ages.map(daysAgo), CUSTOMER_REPLY: [] }).score,
  ).toBe(score)
})
