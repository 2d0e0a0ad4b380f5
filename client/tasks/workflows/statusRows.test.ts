/*
 * Pins down the rules of the status editor's rows: how a status finds its group, how rows are
 * normalized, renamed, moved, merged and given progress, and which statuses a list shows. Most
 * cases start from `normalizeStatusRows([])`, which yields the default five rows.
 */
import { expect, test } from 'vitest'
import {
  applyDraft,
  findNamesake,
  mergeStatusRows,
  moveStatusCard,
  normalizeStatusRows,
  statusEditorGroup,
  statusesForSave,
  statusesInScope,
  uniqueStatusValue,
} from '#client/tasks/workflows/statusRows.ts'

// A named group wins over the key, so “In progress” beats `done`. Without a known word progress
// decides: an empty string becomes 0, and a missing one becomes NaN, which fails both comparisons
// and ends as active.
test.each([
  [{ group: 'In progress', value: 'done' }, 'active'],
  [{ value: 'Cancelled' }, 'closed'],
  [{ value: 'odd', progress: '' }, 'not_started'],
  [{ value: 'odd', progress: 100 }, 'done'],
  [{ value: 'odd' }, 'active'],
])('%j belongs to the group %s', (status, group) => expect(statusEditorGroup(status)).toBe(group))

test('an editor has each key once, the groups in order, and a status that closes tasks', () => {
  // “In Progress” and “in-progress” give one key, so the first stays. None of the four closes
  // tasks, so “Closed” is added.
  const rows = normalizeStatusRows(['Done', 'In Progress', 'in-progress', 'Backlog'])
  expect(rows.map(({ name }) => name)).toEqual(['Backlog', 'In Progress', 'Done', 'Closed'])
  expect(normalizeStatusRows([]).map(({ value }) => value)).toEqual(['todo', 'in_progress', 'review', 'done', 'closed'])
})

// The columns are the typed name, the key of the status being edited, if any, and the key of the
// other status that already has this name.
test.each([
  ['done', undefined, 'done'],
  ['بازبینی', undefined, 'review'],
  ['انجام شده', undefined, 'done'],
  ['Tamamlandı', 'review', 'done'],
  ['Approved', undefined, undefined],
  ['İncelemede', 'review', undefined],
])('nobody makes a second status of one name, in whichever language they read it: %s', (name, value, taken) => {
  const rows = normalizeStatusRows([])
  const draft = { name, value, group: 'active', color: '#123456' } as const
  expect(findNamesake(rows, draft)?.value).toBe(taken)
  // Only “Approved” is free. The taken names leave the rows as they were, and “İncelemede” is how
  // `review` already reads in Turkish, so its stored name stays.
  const names = applyDraft(rows, draft).map(row => row.name)
  // Who opens one to give it another colour renames it for nobody.
  expect(names.includes(name)).toBe(name === 'Approved')
})

test('active statuses are spread over the way', () => {
  // The given progress of 5 is replaced by the place in the group: the first of seven gets 1/8, or
  // 12.5, rounded to 13. The final 100 belongs to the added closed status.
  const names = Array.from({ length: 7 }, (_, at) => ({ name: `Step ${at}`, group: 'active', progress: 5 }))
  const saved = statusesForSave(normalizeStatusRows(names))
  expect(saved.map(({ progress }) => progress)).toEqual([13, 25, 38, 50, 63, 75, 88, 100])
})

test('a status moves into another group, but nothing comes to the closed one', () => {
  const rows = normalizeStatusRows([])
  const from = { droppableId: 'active', index: 0 }
  // Leaving `review` alone among the active ones moves it to 1/2, so 50. The moved status lands
  // before `done` and takes that group's 100.
  const moved = moveStatusCard(rows, from, { droppableId: 'done', index: 0 })
  expect(moved.map(({ value, progress }) => [value, progress])).toEqual([
    ['todo', 0],
    ['review', 50],
    ['in_progress', 100],
    ['done', 100],
    ['closed', 100],
  ])
  expect(moveStatusCard(rows, from, { droppableId: 'closed', index: 0 })).toEqual(rows)
})

test('a new status has a key of its own', () => {
  const rows = normalizeStatusRows([])
  // `review` exists, so counting starts at 2. “!” leaves no usable key, and `status` stands in.
  expect(['Review', 'Testing', '!'].map(name => uniqueStatusValue(name, rows))).toEqual([
    'review_2',
    'testing',
    'status',
  ])
})

test('what two people do to the same statuses comes together, and each keeps what they have changed', () => {
  const rows = (...names: string[]) => normalizeStatusRows(names.map(name => ({ name, group: 'active' })))
  const before = rows('Write', 'Check', 'Print')
  const rename = (name: string) => (row: (typeof before)[number]) => (row.value === 'write' ? { ...row, name } : row)
  // Both sides rename “Write”, and the own name wins. “Check” goes because the other side removed
  // it and this side left it alone, while the additions of both stay.
  const own = rows('Write', 'Check', 'Print', 'Bind').map(rename('Draft'))
  const theirs = rows('Write', 'Print', 'Send').map(rename('Text'))
  expect(mergeStatusRows(before, own, theirs).map(({ name }) => name)).toEqual([
    'Draft',
    'Print',
    'Bind',
    'Send',
    'Closed',
  ])
})

test('a list without statuses of its own shows those of the level above', () => {
  // `plans` has a status of its own and shows nothing else. `ideas` has none, so it falls back to
  // the shared one, without the one that belongs to `plans`.
  const own = { value: 'own', list_ids: ['plans'], scope_type: 'list', scope_id: 'plans' }
  const space = { statuses: [{ value: 'shared' }, own] }
  const valuesOf = (id: string) =>
    statusesInScope(space, { type: 'list', id, space_id: 'studio' }).map(({ value }) => value)
  expect([valuesOf('plans'), valuesOf('ideas')]).toEqual([['own'], ['shared']])
})
