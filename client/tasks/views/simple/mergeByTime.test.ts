/*
 * Checks how `mergeByTime` joins three lists and which of them it wants continued, with one letter
 * per task so that the merged order reads as a word.
 */
import { expect, test } from 'vitest'
import { mergeByTime } from '#client/tasks/views/simple/mergeByTime.ts'
import type { RecordOf } from '#common/core/records.ts'

const task = (id: string, dates: object) =>
  ({ id, updated_date: '2026-12-24T10:00:00.000Z', ...dates }) as unknown as RecordOf<'Task'>

/**
 * Task a is due in January but stands at 1 May, because the start goes first.
 */
const begun = [task('a', { start_date: '2026-05-01', due_date: '2026-01-01' }), task('c', { start_date: '2026-05-09' })]
const due = [task('b', { due_date: '2026-05-02' }), task('d', { due_date: '2026-06-01' })]
const undated = [task('e', {})]

test.each([
  ['a timeline goes by the beginning, else by the end, else by the last change', false, false, 'abcde', 0],
  ['it waits where something may still belong in between', true, false, 'abc', 1],
  ['and only the part goes on that holds it up', true, true, 'abc', 1],
])('%s', (_, hasMoreBegun, hasMoreDue, expected, waiting) => {
  // With more begun tasks to come, the line ends at c on 9 May, so d and e wait.
  const { tasks, next } = mergeByTime([
    { records: begun, hasMore: hasMoreBegun },
    { records: due, hasMore: hasMoreDue },
    { records: undated, hasMore: false },
  ])
  expect([tasks.map(({ id }) => id).join(''), next.length]).toEqual([expected, waiting])
})
