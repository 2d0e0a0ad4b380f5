/*
 * Checks which sets of priorities `validatePriorityRows` accepts when added ones follow the
 * built-in ones.
 */
import { expect, test } from 'vitest'
import { newPriority, validatePriorityRows } from '#client/tasks/workflows/priorities/priorityRows.ts'
import { DEFAULT_TASK_PRIORITY_FLAGS, type TaskPriority } from '#common/tasks/priorities.ts'

/**
 * The names differ, so only the number of rows can make such a set fail.
 */
const many = (count: number) => Array.from({ length: count }, (_, at) => newPriority(`Level ${at}`))

// The limit of 40 counts the built-in rows too, so 35 added ones fit and 36 do not. Lowercasing by
// Turkish rules makes “İş” and “iş” the same label.
test.each<[string, 'en' | 'tr', TaskPriority[], boolean]>([
  ['its own name', 'en', [newPriority(' Blocker ')], true],
  ['no name', 'en', [newPriority(' ')], false],
  ['the name of a built-in one', 'en', [newPriority('urgent')], false],
  ['a name that differs only in Turkish capitals', 'tr', [newPriority('İş'), newPriority('iş')], false],
  ['35 others beside it', 'en', many(35), true],
  ['36 others beside it', 'en', many(36), false],
  ['a name that is too long', 'en', [newPriority('x'.repeat(81))], false],
])('a priority with %s', (_, language, added, isAccepted) => {
  expect(!!validatePriorityRows([...DEFAULT_TASK_PRIORITY_FLAGS, ...added], language)).toBe(isAccepted)
})
