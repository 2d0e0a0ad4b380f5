import { expect, test } from 'vitest'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { taskDueBucket, taskIsComplete } from '#common/tasks/taskVocabulary.ts'

test.each<[boolean, string, object, StatusRecord?, string?]>([
  [true, 'says so itself', { is_completed: true }, { group: 'active' }],
  [true, 'has a status that ends the work', { completed: false }, { group: 'Done ' }],
  [false, 'is far, but its group is not', {}, { group: 'in_progress', progress: 100 }],
  [true, 'has got to the end of a workflow without groups', {}, { progress: '100' }],
  [true, 'has only a word', {}, undefined, 'resolved'],
  [false, 'has only a word of another kind', {}, undefined, 'ordered'],
])('a task is complete: %s, if it %s', (isComplete, _, task, status, key) => {
  expect(taskIsComplete(task, status, key)).toBe(isComplete)
})

test.each([
  ['2024-03-10T23:30:00Z', 'today'],
  ['2024-03-09', 'overdue'],
  ['March 11, 2024', 'next'],
  ['soon', 'unscheduled'],
  [null, 'unscheduled'],
])('a task due on %s is %s', (due_date, bucket) => {
  const toDayKey = (date: Date) => `2024-03-${date.getDate()}`
  expect(taskDueBucket({ due_date }, '2024-03-10', toDayKey)).toBe(bucket)
})
