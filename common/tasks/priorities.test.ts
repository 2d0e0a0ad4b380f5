import { expect, test } from 'vitest'
import { describeTaskPriority, prioritiesForTask, priorityRank, type TaskPriority } from '#common/tasks/priorities.ts'

const named = (name: string): TaskPriority[] => [{ value: 'urgent', color: '#000000', name, level: 'urgent' }]
const catalog = {
  workspace: named('workspace'),
  personal: named('personal'),
  lists: { a: 'list:a', b: 'list:b' },
  spaces: { s: 'space:s' },
  scopes: { 'list:a': named('list'), 'space:s': named('space') },
}

test.each([
  [{ list_id: 'a', space_id: 's' }, 'list'],
  [{ list_id: 'b', space_id: 's' }, 'workspace'],
  [{ list_id: 'c', space_id: 's' }, 'space'],
  [{ list_id: 'constructor' }, 'workspace'],
  [{ list_id: 'a', personal_list: 'True' }, 'personal'],
])('a task in %j has the priorities of its %s', (task, name) => {
  expect(prioritiesForTask(catalog, task)).toEqual(named(name))
})

test('a priority has its own name, or the usual one in the language', () => {
  expect(describeTaskPriority(' URGENT', 'fa').label).toBe('فوری')
  expect(describeTaskPriority('urgent', 'fa', named('Blocker'))).toMatchObject({ label: 'Blocker', color: '#000000' })
  expect(describeTaskPriority('flag-1')).toMatchObject({ label: 'Custom priority', level: 'normal' })
  expect(describeTaskPriority(null, 'tr').label).toBe('Öncelik yok')
})

test('the first priority ranks highest', () => {
  expect(['Urgent', 'low', 'flag-1'].map(value => priorityRank(value))).toEqual([5, 1, 0])
})
