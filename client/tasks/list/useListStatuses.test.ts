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

test('statuses of several spaces that people read as one are one', () => {
  const statuses = [
    { value: 'todo', name: 'To Do' },
    { value: 'normal_todo', name: 'To do' },
    { value: 'done', name: 'Done' },
  ]
  const counted = countStatuses(statuses, { todo: 2, normal_todo: 3, done: 1 })
  expect(counted.map(({ status, values, count }) => [status.value, values, count])).toEqual([
    ['todo', ['todo', 'normal_todo'], 5],
    ['done', ['done'], 1],
  ])
})
