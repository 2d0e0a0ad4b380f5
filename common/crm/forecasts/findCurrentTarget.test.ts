import { expect, test } from 'vitest'
import { findCurrentTarget } from '#common/crm/forecasts/findCurrentTarget.ts'

const next = { scopeId: 'ada@example.com', startsOn: '2027-01-01', endsOn: '2027-03-31' }
const team = { scopeId: 'sales', startsOn: '2026-10-01', endsOn: '2026-12-31' }
const own = { ...team, scopeId: 'ada@example.com' }

test.each([
  ['their own of this quarter', [next, team, own], own],
  ['what runs on its last day, before their own of the next quarter', [next, team], team],
  ['the latest, where none runs', [next], next],
  ['nothing', [], undefined],
])('somebody who plans first sees %s', (_, targets, expected) => {
  expect(findCurrentTarget(targets, '2026-12-31', 'ada@example.com')).toBe(expected)
})
