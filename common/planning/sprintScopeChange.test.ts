/*
 * Checks how the tasks of a sprint or a period are sorted into what it began with, what came,
 * went, was done and was left, and whether a task was open at the end of a day. The tests build
 * tasks from a few fields and a history of events, and compare each part as texts of an id and its
 * points. One task may stand in several parts.
 */
import { expect, test } from 'vitest'
import { openOnDay } from '#common/planning/openOnDay.ts'
import type { PlanningBoundary, PlanningCycle, PlanningEvent, PlanningRow } from '#common/planning/planningData.ts'
import { type ScopeEntry, sprintScopeChange } from '#common/planning/sprintScopeChange.ts'
import { planningRow } from '#tests/planningRow.ts'

/**
 * Noon in UTC, so that the first ten characters give the day that `event` needs.
 */
const on = (day: number) => `2025-01-${String(day).padStart(2, '0')}T12:00:00.000Z`
const event = (day: number, field: PlanningEvent['field'], from: unknown, to: unknown): PlanningEvent => ({
  at: on(day),
  day: on(day).slice(0, 10),
  field,
  from,
  to,
})
const note = (boundary: 'open' | 'close', completed: boolean, points: number): PlanningBoundary => ({
  list: 'list',
  cycle: 'cycle',
  boundary,
  completed,
  points,
})
/**
 * The sprint runs from the 5th to the 15th, while `partsOf` asks up to the 30th. So an event on
 * the 16th or the 20th shows whether the close of the sprint is kept to.
 */
const [opened, closed] = [on(5), on(15)]
const cycle: PlanningCycle = {
  id: 'cycle',
  goal: 'Ship',
  start: '',
  end: '',
  opened_at: opened,
  closed_at: closed,
  list: 'list',
  space: 'space',
}

/** Which tasks are in which part, with their points. */
const partsOf = (rows: Partial<PlanningRow>[], sprint: PlanningCycle | null) =>
  Object.fromEntries(
    Object.entries(
      sprintScopeChange(rows.map(planningRow), { list: 'list', from: opened, to: on(30), cycle: sprint }),
    ).map(([part, entries]) => [part, entries.map(({ id, points }: ScopeEntry) => `${id} ${points}`)]),
  )

test('the sprint of a list had what was noted at its ends, whatever its tasks say today', () => {
  // "kept" began with 3 points and ended with 5; the 99 came on the 20th, after the close, and
  // must not show. "left" went to the backlog on the 8th, so it is both committed and removed.
  // "part" has notes at both ends but is a subtask, and is expected in no part. "later" was
  // created only after the sprint had closed.
  const rows: Partial<PlanningRow>[] = [
    {
      id: 'kept',
      points: 99,
      boundaries: [note('open', false, 3), note('close', false, 5)],
      events: [event(7, 'story_points', 3, 5), event(20, 'story_points', 5, 99)],
    },
    {
      id: 'came',
      completed: true,
      points: 2,
      boundaries: [note('close', true, 2)],
      events: [event(6, 'list_id', 'other', 'list'), event(9, 'status', false, true)],
    },
    {
      id: 'left',
      points: 1,
      backlog: true,
      boundaries: [note('open', false, 1)],
      events: [event(8, 'sprint_backlog', false, true)],
    },
    { id: 'never', points: 8, backlog: true },
    { id: 'part', parent_task_id: 'never', boundaries: [note('open', false, 1), note('close', false, 1)] },
    { id: 'later', points: 8, created: on(20), created_day: '2025-01-20' },
  ]
  expect(partsOf(rows, cycle)).toEqual({
    committed: ['kept 3', 'left 1'],
    added: ['came 2'],
    removed: ['left 1'],
    completed: ['came 2'],
    remaining: ['kept 5'],
    changes: ['kept 5'],
  })
})

test('what was done before the sprint is no part of it, until somebody opens it again', () => {
  // Noted as completed when the sprint opened, which is what the first three tasks share.
  const done: Partial<PlanningRow> = { completed: true, boundaries: [note('open', true, 1)] }
  const moves = [event(6, 'list_id', 'list', 'other'), event(7, 'list_id', 'other', 'list')]
  // "moved" leaves the list on the 6th and returns on the 7th, yet was done all the while, so it
  // appears nowhere. "counted" stays out even with a note at the close. "opened" is reopened on
  // the 6th and only from then on belongs to the sprint, as added and remaining. "back" uses the
  // same two moves, put on the 8th and 9th by their index, after it was done on the 6th.
  const rows: Partial<PlanningRow>[] = [
    { ...done, id: 'moved', events: moves },
    { ...done, id: 'ended' },
    { ...done, id: 'counted', boundaries: [...done.boundaries!, note('close', true, 3)] },
    {
      id: 'opened',
      points: 1,
      boundaries: [...done.boundaries!, note('close', false, 1)],
      events: [event(6, 'status', true, false)],
    },
    // Done in it, taken out by mistake and put back.
    {
      id: 'back',
      points: 1,
      completed: true,
      boundaries: [note('open', false, 1), note('close', true, 1)],
      events: [
        event(6, 'status', false, true),
        ...moves.map(({ field, from, to }, at) => event(8 + at, field, from, to)),
      ],
    },
  ]
  expect(partsOf(rows, cycle)).toEqual({
    committed: ['back 1'],
    added: ['opened 1', 'back 1'],
    removed: ['back 1'],
    completed: ['back 1'],
    remaining: ['opened 1'],
    changes: [],
  })
})

test('a task that leaves the sprint of a space and comes back was there, went and came', () => {
  // No notes are given for the sprint of a space: the changes of `sprint_id` tell who was in it.
  // "back" was there before the 5th, went on the 6th and came again on the 8th. "gone" moved on
  // only on the 16th, after the close, so it still counts as remaining.
  const rows: Partial<PlanningRow>[] = [
    {
      id: 'back',
      sprint_id: 'cycle',
      events: [
        event(1, 'sprint_id', '', 'cycle'),
        event(6, 'sprint_id', 'cycle', ''),
        event(8, 'sprint_id', '', 'cycle'),
      ],
    },
    {
      id: 'gone',
      sprint_id: 'next',
      points: 2,
      events: [event(1, 'sprint_id', '', 'cycle'), event(16, 'sprint_id', 'cycle', 'next')],
    },
    { id: 'part', sprint_id: 'cycle', parent_task_id: 'back' },
  ]
  // A task without points is written with the word null.
  expect(partsOf(rows, { ...cycle, kind: 'scrum' })).toEqual({
    committed: ['back null', 'gone 2'],
    added: ['back null'],
    removed: ['back null'],
    completed: [],
    remaining: ['back null', 'gone 2'],
    changes: [],
  })
})

test('in any period, what was done before is not done in it', () => {
  // "old" is completed without any event that would put this into the period, so it is in none of
  // the parts checked here. "new" was created on the 7th and done on the 8th, both within it.
  const rows: Partial<PlanningRow>[] = [
    { id: 'old', completed: true },
    { id: 'new', completed: true, created: on(7), events: [event(8, 'status', false, true)] },
  ]
  expect(partsOf(rows, null)).toMatchObject({ committed: [], added: ['new null'], completed: ['new null'] })
})

// Without events the day of completion decides: done on the 8th means open on the 7th, but no
// longer on the 8th itself. With events, the first status change after the day tells what held
// before it. For the 4th that is the reopening on the 6th, from done, so it was not open. For the
// 6th it is the completion on the 8th, from not done, so it was. After the 9th nothing follows,
// and the completed day lies before it.
test.for<[Partial<PlanningRow>, string, boolean]>([
  [{}, '2024-12-31', false],
  [{}, '2025-01-01', true],
  [{ completed: true, completed_day: '2025-01-08' }, '2025-01-07', true],
  [{ completed: true, completed_day: '2025-01-08' }, '2025-01-08', false],
  // Done on the third, opened again on the sixth, done on the eighth.
  ...(
    [
      [2, true],
      [4, false],
      [6, true],
      [9, false],
    ] as const
  ).map(([day, isOpen]): [Partial<PlanningRow>, string, boolean] => [
    {
      completed: true,
      completed_day: '2025-01-08',
      events: [event(3, 'status', false, true), event(6, 'status', true, false), event(8, 'status', false, true)],
    },
    `2025-01-0${day}`,
    isOpen,
  ]),
])('%j on %s', ([row, day, isOpen]) => {
  expect(openOnDay(planningRow(row), day)).toBe(isOpen)
})
