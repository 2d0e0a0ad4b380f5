/*
 * Checks composePlan with hand-made rows, once through the worker and then directly. Each test
 * gives its rows as JSON texts, in the shape that reading the tasks yields. Both build on one
 * shared `sources`, which the first test changes.
 */
import { expect, test } from 'vitest'
import { composeLargePlan } from '#server/planning/composeLargePlan.worker.ts'
import { composePlan, type PlanSources } from '#server/planning/composePlan.ts'
import { TASK_FIELDS } from '#server/planning/readPlanningData.ts'

const written = { created_date: '2026-03-01T08:00:00.5', updated_date: '2026-03-01T08:00:00' }
/**
 * A row is a bare array of values in the order of TASK_FIELDS, with null for what the task lacks.
 * Later spreads win, so `fields` can replace the title or the dates.
 */
const task = (id: string, fields: object) =>
  TASK_FIELDS.map(field => ({ id, title: id, ...written, ...fields })[field as 'id'] ?? null)

const sources: PlanSources = {
  query: { view: 'health' },
  timeZone: 'UTC',
  calendar: 'gregorian',
  offset: 0,
  limit: 10,
  data: { today: '2026-03-25', lists: [], teams: [], cycles: [] },
  choices: { spaces: [], folders: [], lists: [], teams: [] },
  putAway: [],
  withPersonal: false,
  window: null,
  lost: [],
  read: {
    tasks: [{ fields: TASK_FIELDS, texts: [], count: 3 }],
    boundaries: [],
    hours: null,
    events: null,
    deletions: null,
    isWhole: true,
  },
}
const texts = [[task('sail', { due_date: '2026-03-20' }), task('mast', {})], [task('sail', { is_archived: true })]].map(
  rows => ({ of: 0, text: JSON.stringify(rows) }),
)

test('a worker composes the same plan, of texts that come one by one', async () => {
  const report = await composeLargePlan('ada', sources, undefined, texts)
  // Only now do the texts go into `sources` itself, as the worker had to get them apart from it.
  // The second "sail" is archived and not completed, so it replaces the first and drops out.
  sources.read.tasks[0]!.texts.push(...texts.map(({ text }) => text))
  expect(report).toEqual(composePlan(sources))
  // What is there twice counts once, as it was read last.
  expect(report.rows.map(({ id }) => id)).toEqual(['mast'])
})

test('tasks of one type are counted together, whether they name it, and however they write it', () => {
  const types = [null, 'task', 'Task', 'Milestone', 'milestone']
  const texts = [JSON.stringify(types.map((task_type, at) => task(`typed-${at}`, { task_type })))]
  const read = { ...sources.read, tasks: [{ fields: TASK_FIELDS, texts, count: types.length }] }
  const ask = (query: PlanSources['query']) => composePlan({ ...sources, read, query })
  const { groups, choices } = ask({ group: 'type' })
  expect(groups.map(({ key, tasks }) => [key, tasks])).toEqual([
    ['task', 3],
    ['Milestone', 2],
  ])
  expect(choices.types).toHaveLength(2)
  // The type asked for is named first, so its spelling "milestone" wins over the "Milestone" of
  // the rows.
  expect(ask({ type: 'milestone' })).toMatchObject({ total: 2, choices: { types: ['milestone', 'task'] } })
})
