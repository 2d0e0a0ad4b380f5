/*
 * Checks how buildLanes merges the statuses of two lists, in which order the lanes come, and where
 * tasks without a known status go. Each case gives the tasks, a stored order and the expected
 * lanes as one text.
 */
import { expect, test } from 'vitest'
import { buildLanes } from '#client/tasks/views/board/buildLanes.ts'
import type { RecordOf } from '#common/core/records.ts'

const [todo, doing, checking] = [
  { value: 'todo', order: 0 },
  { value: 'in_progress', order: 1 },
  { value: 'review', order: 2 },
]
/** Two lists, of which the second writes a status in its own way and knows one more. */
const lists: Record<string, object[]> = {
  one: [todo!, doing!],
  two: [todo!, { value: 'In Progress', order: 1 }, checking!],
}
/**
 * The id alone picks the list: 'a' and 'b' are in the first one, 'c' in the second.
 */
const task = (id: string, status?: string) => ({ id, status, list_id: id < 'c' ? 'one' : 'two' }) as RecordOf<'Task'>

test.each<[string, RecordOf<'Task'>[], string[], string]>([
  [
    'a status of two lists has one lane, and open ones are there too',
    [task('c', 'In Progress'), task('a', 'in_progress')],
    [],
    'todo:,in_progress:ca,review:',
  ],
  ['what somebody has ordered leads', [task('c', 'todo')], ['review', 'todo'], 'review:,todo:c,in_progress:'],
  [
    'a task without a status has the first, and an unknown one its own at the end',
    [task('a'), task('b', 'stray')],
    [],
    'todo:a,in_progress:,stray:b',
  ],
])('%s', (_, tasks, order, expected) => {
  const lanes = buildLanes(tasks, ({ list_id }) => lists[list_id!]!, order)
  expect(lanes.map(({ status, tasks }) => `${status.value}:${tasks.map(({ id }) => id).join('')}`).join()).toBe(
    expected,
  )
})
