import { expect, test } from 'vitest'
import { fillStatusProgress } from '#common/tasks/statusProgress.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import {
  compareStatusOrder,
  DEFAULT_TASK_STATUSES,
  effectiveListStatuses,
  narrowStatusesToLists,
  readStatusWorkflowRevision,
  resolveStatusValue,
  scopeStatusesToLists,
  statusesForList,
  statusProgressRank,
  unscopeStatusesFromLists,
} from '#common/tasks/statusWorkflow.ts'

const forAll = { value: 'open' }
const closedForAll = { value: 'closed', list_ids: [] }
const ofFolder = { value: 'folder', list_ids: ['a', 'b'], scope_type: 'folder', scope_id: 'f' }
const ofList = { value: 'list', list_ids: ['a'], scope_type: 'list', scope_id: 'a' }
const valuesOf = (statuses: StatusRecord[]) => statuses.map(({ value }) => value).join(' ')

test.each<[string, StatusRecord[], string | undefined, string]>([
  [
    'its own before those of its folder, and the closed one of the space',
    [forAll, closedForAll, ofFolder, ofList],
    'a',
    'list closed',
  ],
  ['those of its folder', [forAll, closedForAll, ofFolder, ofList], 'b', 'folder closed'],
  ['those of the space', [closedForAll, forAll, ofFolder], 'c', 'closed open'],
  ['no second closed one', [closedForAll, ofList, { ...ofList, value: 'completed' }], 'a', 'list completed'],
  ['each once', [forAll, { value: 'Open', name: 'Again' }, { value: ' ' }], 'a', 'open'],
  ['as the space does, without a list', [forAll, closedForAll, ofList], undefined, 'open'],
])('a list has %s', (_, statuses, list, expected) => expect(valuesOf(statusesForList(statuses, list))).toBe(expected))

test('a list can always begin a task', () => {
  expect(valuesOf(effectiveListStatuses([], 'a'))).toBe('todo in_progress review done')
  expect(valuesOf(effectiveListStatuses([closedForAll, ofList], 'b'))).toBe('todo in_progress review done closed')
  expect(valuesOf(effectiveListStatuses(['Idea', null, 'Made'], 'b'))).toBe('Idea Made')
})

const own = [{ value: 'new', order: 0 }]
const other = { value: 'other', list_ids: ['c'], scope_type: 'folder', scope_id: 'g' }
const space = [forAll, closedForAll, ofFolder, ofList, other]

test('statuses for one place leave those of all others as they are', () => {
  const scoped = (list_ids: string[], scope_type: string, scope_id: string) => ({
    ...own[0],
    list_ids,
    scope_type,
    scope_id,
  })
  expect(scopeStatusesToLists(space, own, ['a'], { type: 'list', id: 'a' })).toEqual([
    forAll,
    closedForAll,
    ofFolder,
    other,
    scoped(['a'], 'list', 'a'),
  ])
  expect(scopeStatusesToLists(space, own, ['a'], { type: 'folder', id: 'f' })).toEqual([
    forAll,
    closedForAll,
    { ...ofFolder, list_ids: ['b'] },
    ofList,
    other,
    scoped(['a'], 'folder', 'f'),
  ])
  expect(scopeStatusesToLists(space, [ofList], [])).toEqual([{ value: 'list' }, closedForAll, ofFolder, ofList, other])
})

test('a place gives its statuses back', () => {
  const old = { value: 'old', listIds: ['a', 'b'] }
  expect(unscopeStatusesFromLists([...space, old], ['a'], { type: 'list', id: 'a' })).toEqual([
    forAll,
    closedForAll,
    ofFolder,
    other,
    { value: 'old', list_ids: ['b'] },
  ])
})

test('an editor sees the statuses of its lists, or else those for all', () => {
  expect(narrowStatusesToLists(space, ['c'])).toEqual([forAll, other])
  expect(narrowStatusesToLists(space, [])).toEqual([forAll])
})

test.each([
  [{ progress: '40', group: 'done' }, 40],
  [{ progress: 150 }, 100],
  [{ value: 'Done' }, 100],
  [{ value: 'x', order: 3 }, 3],
  [{ value: 'x', progress: '' }, Number.MAX_SAFE_INTEGER],
])('%j ranks %i', (status, rank) => expect(statusProgressRank(status)).toBe(rank))

test('a task takes the wanted status, or the first', () => {
  const statuses = [
    { value: 'b', name: 'Later', order: 2 },
    { value: 'a', order: 1 },
    { value: ' ', order: 0 },
  ]
  expect(resolveStatusValue(statuses, 'later')).toBe('b')
  expect(resolveStatusValue({ statuses }, { name: 'Gone' })).toBe('a')
  expect(resolveStatusValue([])).toBe('todo')
  expect(resolveStatusValue({}, 'done')).toBe('done')
})

test('statuses without a place in the workflow come last', () => {
  expect(valuesOf([{ value: 'new' }, ...DEFAULT_TASK_STATUSES.toReversed()].toSorted(compareStatusOrder))).toBe(
    'todo in_progress review done new',
  )
})

test('statuses without progress are spread over the way', () => {
  const steps = [{ name: 'Done' }, { name: 'To do', order: 0 }, { name: 'to_do', order: 0 }, { name: 'Half', order: 1 }]
  expect(fillStatusProgress(steps).map(({ progress }) => progress)).toEqual([100, 0, 0, 50])
  expect(
    fillStatusProgress([
      { name: 'Only', progress: 'x' },
      { name: 'B', progress: 12.6 },
    ]),
  ).toMatchObject([{ progress: 0 }, { progress: 13 }])
})

test.each([
  [
    { status_workflow_revision: null, statusWorkflowRevision: 7 },
    { present: true, value: 0 },
  ],
  [{ statusWorkflowRevision: '7' }, { present: true, value: 7 }],
  [{ status_workflow_revision: 1.5 }, { present: false }],
  [{}, { present: false }],
  [null, { present: false }],
])('the revision in %j', (record, read) => expect(readStatusWorkflowRevision(record)).toEqual(read))
