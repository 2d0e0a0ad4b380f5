/*
 * Checks which sprint, week and basis a query gets when nobody has chosen them, and how two
 * findings are joined into one query.
 */
import { expect, test } from 'vitest'
import { mergePlanningSignal } from '#common/planning/mergePlanningSignal.ts'
import type { PlanningCycle } from '#common/planning/planningData.ts'
import { planningQueryDefaults } from '#common/planning/planningQueryDefaults.ts'
import { planningData } from '#tests/planningRow.ts'

/**
 * Unless `more` says otherwise, a cycle made here counts as running, since it has neither a
 * closing time nor a status.
 */
const cycle = (id: string, opened_at: string, more: Partial<PlanningCycle> = {}): PlanningCycle => ({
  id,
  opened_at,
  closed_at: null,
  goal: id,
  start: '',
  end: '',
  list: 'list',
  space: 'space',
  ...more,
})
const closed = { closed_at: '2025-01-09' }

// In the first case the newer sprint is closed, so the older one that still runs wins. The cycle
// in the list "other" lies outside the folder that is asked for, which leaves none to choose from.
test.for<[string, PlanningCycle[], string]>([
  ['the one that runs', [cycle('runs', '2025-01-01'), cycle('newer', '2025-01-05', closed)], 'runs'],
  ['the last one', [cycle('old', '2025-01-01', closed), cycle('new', '2025-01-05', closed)], 'new'],
  ['no planned one', [cycle('old', '2025-01-01', closed), cycle('new', '2025-01-05', { status: 'planned' })], 'new'],
  ['one of this place', [cycle('away', '2025-01-05', { list: 'other' })], 'period'],
  ['any days if there is none', [], 'period'],
])('a sprint report begins with %s', ([, cycles, id]) => {
  const data = planningData([], { cycles })
  expect(planningQueryDefaults(data, { view: 'sprint', location: 'folder:folder' })).toMatchObject({ cycle: id })
})

test('the work of a week begins today', () => {
  // The data must have 10 January as its today: six days more make the 16th, and with both ends
  // counted that is a week.
  const data = planningData([])
  const week = { from: '2025-01-10', to: '2025-01-16', basis: 'scheduled' }
  expect(planningQueryDefaults(data, { view: 'workload' })).toMatchObject(week)
  // One end that was chosen is enough to keep the week from being filled in.
  expect(planningQueryDefaults(data, { view: 'workload', to: '2025-02-01' })).not.toHaveProperty('from')
})

test('who goes from one finding to another means both', () => {
  expect(mergePlanningSignal({ signal: 'overdue' }, { signal: 'blocked' })).toEqual({
    signal: 'blocked',
    also: 'overdue',
  })
  // What was already in `also` stays in front, and the finding that is left comes after it.
  expect(mergePlanningSignal({ signal: 'overdue', also: 'quiet' }, { signal: 'blocked' }).also).toBe('quiet,overdue')
  expect(mergePlanningSignal({ signal: 'overdue' }, { signal: 'overdue' })).toEqual({ signal: 'overdue' })
})
