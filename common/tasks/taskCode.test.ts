import { expect, test } from 'vitest'
import { formatTaskCode } from '#common/tasks/taskCode.ts'

const id = 'task-0000-4f09a1'

test.each([
  [{ id }, { space: { name: 'Web shop' }, list: { name: 'Désign' } }, 'WS-DES-4F09A1'],
  [{ id }, { space: { name: 'Q' }, list: { id: 'list-7', name: 'طراحی' } }, 'QX-LIS-4F09A1'],
  [{ id }, {}, 'SP-LS-4F09A1'],
  [{ id: 'طرح', task_number: 12 }, {}, 'SP-LS-000012'],
  [{ id, task_code: ' OLD-1 ' }, { space: { name: 'Web shop' } }, 'OLD-1'],
])('%j in %j is called %s', (task, places, code) => {
  expect(formatTaskCode(task, places)).toBe(code)
})
