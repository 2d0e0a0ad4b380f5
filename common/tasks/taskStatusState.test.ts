import { expect, test } from 'vitest'
import {
  countTasksByDueBucket,
  createTaskStatusResolver,
  isTaskClosed,
  isTaskComplete,
} from '#common/tasks/taskStatusState.ts'

test('what a status means is said by the list of the task, not by another one of its space', () => {
  const statuses = [
    { value: 'todo', name: 'To do', group: 'not_started' },
    { value: 'approved', name: 'Approved', group: 'done' },
    { value: 'draft', name: 'Draft', group: 'not_started', list_ids: ['videos'] },
    { value: 'approved', name: 'Approved by us', group: 'active', list_ids: ['videos'] },
  ]
  const statusOf = createTaskStatusResolver({
    spaces: [{ id: 'marketing', statuses }],
    personalStatuses: [{ value: 'someday', name: 'Someday' }],
  })
  const isComplete = (list_id: string) => {
    const task = { status: 'Approved', list_id, space_id: 'marketing' }
    return isTaskComplete(task, statusOf(task))
  }
  expect(['texts', 'videos'].map(isComplete)).toEqual([true, false])
  expect(statusOf({ list_id: 'videos', space_id: 'marketing' }).name).toBe('Draft')
  expect(statusOf({ personal_list: true }).name).toBe('Someday')
  expect(statusOf({ status: 'gone', list_id: 'texts', space_id: 'marketing' })).toEqual({ value: 'gone' })
  expect(statusOf({ status: 'in-progress', space_id: 'elsewhere' }).group).toBe('active')
})

test.each([
  ['done', {}, true, false],
  ['Completed', {}, true, true],
  ['cancelled', {}, false, true],
  ['closed', { group: 'active' }, false, false],
  ['todo', { group: 'closed' }, true, true],
  ['todo', { progress: 100 }, true, false],
])('"%s" with %j is complete: %s, closed: %s', (value, status, complete, closed) => {
  const task = { status: value }
  expect([isTaskComplete(task, { value, ...status }), isTaskClosed(task, { value, ...status })]).toEqual([
    complete,
    closed,
  ])
})

test('open tasks are counted by when they are due, in days as the person has them', () => {
  const now = new Date(2026, 2, 12, 23, 59)
  const due = ['2026-03-12', '2026-03-11T23:00:00Z', '2026-03-13', null, 'soon'].map(due_date => ({ due_date }))
  expect(countTasksByDueBucket([...due, { due_date: '2026-03-11', status: 'done' }], undefined, now)).toEqual({
    today: 1,
    overdue: 1,
    next: 1,
    unscheduled: 2,
    total: 5,
    completed: 1,
  })
})
