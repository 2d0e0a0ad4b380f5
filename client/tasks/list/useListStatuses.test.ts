import { expect, test } from 'vitest'
import { countStatuses } from '#client/tasks/list/useListStatuses.ts'

test('tasks count for the status that they mean, and none is left out', () => {
  const statuses = [
    { value: 'todo', name: 'To do' },
    { value: 'done', name: 'Done' },
  ]
  const counted = countStatuses(statuses, { open: 2, todo: 1, done: 3, approved: 4 })
  expect(counted.map(({ status, values, count }) => [status.value, values, count])).toEqual([
    ['todo', ['todo', 'open'], 3],
    ['done', ['done'], 3],
    ['approved', ['approved'], 4],
  ])
})
