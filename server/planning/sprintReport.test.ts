import { expect, test } from 'vitest'
import type { PlanningCycle } from '#common/planning/planningData.ts'
import { toPlanningRows } from '#server/planning/planningRows.ts'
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

test('what was finished in a period stays completed there when somebody puts it away later', () => {
  const [finished, putAway] = ['2025-02-04', '2025-02-10'].map(day => `${day}T12:00:00.000Z`) as [string, string]
  const task = { id: 'keel', title: 'Keel', created_date: '2025-02-01T12:00:00.000Z', updated_date: putAway }
  const change = (created_date: string, from: string, to: string) => ({
    created_date,
    task_id: 'keel',
    task_revision: created_date,
    field: 'status',
    from,
    to,
    was_completed: from !== 'todo',
    is_completed: true,
  })
  const rows = toPlanningRows([{ ...task, status: 'archived', is_completed: true, is_closed: true }], {
    dayOf: instant => instant.slice(0, 10),
    hours: null,
    events: [change(finished, 'todo', 'done'), change(putAway, 'done', 'archived')],
    boundaries: [],
  })
  const partsUntil = (to: string) => {
    const window = sprintWindow({
      cycle: null,
      query: { from: '2025-02-03', to },
      today: '2025-02-12',
      timeZone: 'UTC',
    })
    const { completed, remaining } = sprintReport(rows, window)
    return [completed.tasks, remaining.tasks]
  }
  expect(partsUntil('2025-02-06')).toEqual([1, 0])
  expect(partsUntil('2025-02-11')).toEqual([0, 1])
})
