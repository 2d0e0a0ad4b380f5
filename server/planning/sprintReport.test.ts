import { expect, test } from 'vitest'
import type { PlanningCycle } from '#common/planning/planningData.ts'
import { sprintReport, sprintWindow } from '#server/planning/sprintReport.ts'
import { planningRow } from '#tests/planningRow.ts'

const sprint: PlanningCycle = {
  id: 'sprint',
  kind: 'scrum',
  status: 'finished',
  goal: 'Float',
  start: '2025-02-03',
  end: '2025-02-06',
  opened_at: '2025-02-03T08:00:00.000Z',
  closed_at: '2025-02-06T16:00:00.000Z',
  space: 'space',
}
const today = '2025-02-08'

test.for<[string, Partial<PlanningCycle>, string[], number[]]>([
  ['as planned', {}, ['2025-02-03', '2025-02-06'], [3, 2, 1, 0]],
  ['early', { opened_at: '2025-02-02T08:00:00.000Z' }, ['2025-02-02', '2025-02-06'], [3.2, 2.4, 1.6, 0.8, 0]],
  ['for longer', { closed_at: '2025-02-07T08:00:00.000Z' }, ['2025-02-03', '2025-02-07'], [3, 2, 1, 0, 0]],
  ['still', { closed_at: null, status: 'active' }, ['2025-02-03', today], [3, 2, 1, 0, 0, 0]],
  ['not yet', { closed_at: null, status: 'planned' }, ['2025-02-03', '2025-02-06'], [3, 2, 1, 0]],
])('a sprint that runs %s is drawn on all its days', ([, more, ends, ideal]) => {
  const window = sprintWindow({ cycle: { ...sprint, ...more }, query: {}, today, timeZone: 'UTC' })
  const rows = ['keel', 'mast', 'sail', 'rope'].map(id => planningRow({ id, sprint_id: 'sprint' }))
  const { days } = sprintReport(rows, window)
  expect([days[0]!.day, days.at(-1)!.day]).toEqual(ends)
  expect(days.map(({ idealTasks }) => Math.round(idealTasks * 10) / 10)).toEqual(ideal)
})
