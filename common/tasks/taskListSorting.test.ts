import { expect, test } from 'vitest'
import { DEFAULT_TASK_PRIORITY_FLAGS } from '#common/tasks/priorities.ts'
import {
  type ListedTask,
  normalizeStatusFilters,
  sortTaskGroups,
  sortTasks,
  statusFilterPredicate,
  toggleStatusFilter,
  toggleTaskSort,
} from '#common/tasks/taskListSorting.ts'

const tasks: (ListedTask & { id: string })[] = [
  { id: 'a', title: 'Task 10', due_date: '2026-01-02', priority: null, status: 'done', comment_count: 2 },
  { id: 'b', title: 'task 2', due_date: null, priority: 'urgent', status: 'To Do' },
  { id: 'c', title: 'Übung', due_date: '2026-01-01', status: 'in-progress', latest_comment: 'Fine' },
  { id: 'd', title: 'ubung', due_date: '2026-01-01', priority: 'flag-7', status: 'unknown' },
]
const statusOrder = new Map([
  ['to_do', 0],
  ['in_progress', 1],
  ['done', 2],
])

test.each([
  ['name', 'asc', 'bacd'],
  ['due', 'asc', 'cdab'],
  ['due', 'desc', 'acdb'],
  ['priority', 'desc', 'bcad'],
  ['comments', 'desc', 'acbd'],
  ['status', 'asc', 'bcad'],
  ['tags', 'asc', 'abcd'],
])('by %s, %s: %s', (field, direction, order) => {
  expect(
    sortTasks(tasks, { field, direction, statusOrder })
      .map(({ id }) => id)
      .join(''),
  ).toBe(order)
})

test('groups know few orders, and some tasks lead theirs', () => {
  const groups = { all: tasks.map((task, at) => ({ ...task, created_date: `2026-01-0${at + 1}` })) }
  const order = (options: object) =>
    sortTaskGroups(groups, options)
      .all!.map(({ id }) => id)
      .join('')
  expect(order({ field: 'name', direction: 'asc' })).toBe('dcba')
  expect(order({ field: 'status', direction: 'asc', statusOrder, firstTaskIds: ['d', 'a'] })).toBe('dabc')
})

test('choosing a column again turns it round', () => {
  expect(toggleTaskSort('name', 'asc', 'comments')).toEqual({ field: 'comments', direction: 'desc' })
  expect(toggleTaskSort('comments', 'desc', 'comments')).toEqual({ field: 'comments', direction: 'asc' })
  expect(toggleTaskSort('comments', 'desc', 'name')).toEqual({ field: 'name', direction: 'asc' })
})

test('a list shows the chosen statuses, or all', () => {
  const filters = toggleStatusFilter([], 'In Progress')
  expect(['in_progress', 'In-progress', 'done'].map(statusFilterPredicate(filters))).toEqual([true, true, false])
  expect(toggleStatusFilter(filters, 'in progress')).toEqual([])
  expect(toggleStatusFilter(filters, 'All')).toEqual([])
  expect(statusFilterPredicate([])('anything')).toBe(true)
  expect(normalizeStatusFilters(Array.from({ length: 60 }, (_, at) => `status ${at}`))).toHaveLength(50)
})

test('each task is as important as the priorities of its own place say', () => {
  const prioritiesOf = ({ id }: { id: string }) => [
    ...(id === 'd' ? [{ value: 'flag-7', name: 'Blocker', color: '#f00', level: 'urgent' as const }] : []),
    ...DEFAULT_TASK_PRIORITY_FLAGS.slice(1),
  ]
  expect(sortTasks(tasks, { field: 'priority', direction: 'desc', prioritiesOf })[0]!.id).toBe('d')
})
