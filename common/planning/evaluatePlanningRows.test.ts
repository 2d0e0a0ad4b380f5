import { expect, test } from 'vitest'
import { evaluatePlanningRows } from '#common/planning/evaluatePlanningRows.ts'
import type { PlanningRow } from '#common/planning/planningData.ts'
import type { PlanningQuery } from '#common/planning/planningQuery.ts'
import { planningData } from '#tests/planningRow.ts'

const log = (email: string, day: string, hours = 1) => ({ email, day, seconds: hours * 3600 })
const whole = {
  assignees: ['ada'],
  start_date: '2025-01-01',
  due_date: '2025-01-20',
  estimate: 60,
  progress: 90,
  logs: [log('ada', '2025-01-09')],
}

test.for<[string, Partial<PlanningRow>, PlanningQuery, string[]]>([
  ['all is well', whole, {}, ['on_track']],
  ['blocked, and due later', { ...whole, blocked: true }, {}, ['blocked', 'at_risk']],
  [
    'overdue is more than at risk',
    { ...whole, blocked: true, due_date: '2025-01-09', progress: 100 },
    {},
    ['blocked', 'overdue'],
  ],
  ['due within the week', { ...whole, due_date: '2025-01-17', progress: 99 }, {}, ['due_soon', 'on_track']],
  ['slower than planned', { ...whole, progress: 20 }, {}, ['behind', 'at_risk']],
  ['longer than was said', { ...whole, original_estimate: 30 }, {}, ['over_estimate', 'at_risk']],
  ['half the time for little', { ...whole, original_estimate: 65 }, {}, ['effort_pace', 'at_risk']],
  [
    'nobody touched it',
    { ...whole, activity_day: '2025-01-03', logs: [log('ada', '2025-01-02')] },
    {},
    ['no_log', 'quiet', 'on_track'],
  ],
  [
    'nobody has said anything',
    {},
    {},
    ['no_owner', 'no_start', 'no_due', 'no_estimate', 'no_progress', 'never_logged', 'incomplete', 'no_log', 'unknown'],
  ],
  ['done, and no longer looked at', { completed: true }, {}, []],
  [
    'done without any hours',
    { ...whole, logs: [], completed: true },
    { view: 'quality' },
    ['never_logged', 'incomplete'],
  ],
])('%s', ([, row, query, flags]) => {
  expect(evaluatePlanningRows(planningData([row]), query)[0]!.flags).toEqual(flags)
})

const rows: Partial<PlanningRow>[] = [
  {
    id: 'bug',
    title: 'Bug 1',
    task_type: 'Bug',
    task_number: 17,
    assignees: ['ada'],
    due_date: '2025-01-06',
    priority: 'high',
  },
  {
    id: 'span',
    title: 'İzmir',
    assignees: ['bea'],
    start_date: '2025-01-04',
    due_date: '2025-01-30',
    logs: [log('ada', '2025-01-08')],
  },
  { id: 'part', parent_task_id: 'span', list_id: '', space_id: '', logs: [log('bea', '2025-01-05', 2)] },
  {
    id: 'done',
    assignees: ['bea'],
    completed: true,
    completed_day: '2025-01-07',
    completion_days: ['2025-01-07'],
    due_date: '2025-01-06',
  },
]
const week = { from: '2025-01-06', to: '2025-01-10' }

test.for<[PlanningQuery, string[]]>([
  [{ location: 'folder:folder' }, ['bug', 'span', 'done']],
  [{ location: 'no_list' }, ['part']],
  [{ location: 'space:other' }, []],
  [week, ['bug', 'done']],
  [{ ...week, basis: 'scheduled' }, ['bug', 'span', 'done']],
  [{ ...week, basis: 'completed' }, ['done']],
  [{ ...week, basis: 'logged' }, ['span']],
  [{ person: 'ada' }, ['bug']],
  [{ person: 'ada', basis: 'logged' }, ['bug', 'span']],
  [{ person: '__none' }, ['part']],
  [{ team: 'team' }, ['span', 'done']],
  [{ type: 'Bug', search: ' BUG' }, ['bug']],
  [{ search: '17' }, ['bug']],
  [{ search: 'izmir' }, ['span']],
  [{ subtasks: false, signal: 'open' }, ['bug', 'span']],
  [{ signal: 'late' }, ['done']],
  [{ signal: 'open', also: 'overdue,no_start' }, ['bug']],
  [{ chart: '{"people":[""]}' }, ['part']],
  [{ chart: '{"priorities":["normal"],"completedOn":"2025-01-07"}' }, ['done']],
  [{ chart: '{"people":"ada"}' }, []],
  [{ chart: '{' }, []],
  // Of hours, all tasks above those with some are shown.
  [{ view: 'time', basis: 'logged', person: 'bea' }, ['span', 'part']],
])('%j means %j', ([query, ids]) => {
  const data = planningData(rows, { teams: [{ id: 'team', members: ['bea'] }] })
  expect(evaluatePlanningRows(data, query).map(({ row }) => row.id)).toEqual(ids)
})

test('hours count for all in which a task lies, also above one that is not shown', () => {
  const tree = [
    { id: 'top', title: 'Shown' },
    { id: 'middle', parent_task_id: 'top' },
    { id: 'leaf', title: 'Shown', parent_task_id: 'middle', logs: [log('ada', '2025-01-08')], tracked_seconds: 60 },
  ]
  const [top, leaf] = evaluatePlanningRows(planningData(tree), { search: 'shown' })
  expect(top).toMatchObject({ seconds: 0, descendantSeconds: 3600, descendantSpentSeconds: 3660 })
  expect(leaf).toMatchObject({ spentSeconds: 3660, descendantSeconds: 0 })
  // What nobody has logged has no day and no person.
  const [, ofAda] = evaluatePlanningRows(planningData(tree), {
    search: 'shown',
    person: 'ada',
    basis: 'logged',
    view: 'time',
  })
  expect(ofAda).toMatchObject({ seconds: 3600, spentSeconds: 3600, allSpentSeconds: 3660 })
})

test('estimates are judged by all the hours or not at all', () => {
  const done = [{ completed: true, original_estimate: 90, logs: [log('ada', '2025-01-02', 2)] }]
  expect(evaluatePlanningRows(planningData(done))[0]!.errorMinutes).toBe(30)
  expect(evaluatePlanningRows(planningData(done, { full_time_scope: false }))[0]!.errorMinutes).toBeNull()
})
