import { setImmediate } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { openView } from '#server/attendance/leave/showLeave.ts'

test('a database that fails while somebody opens their leave ends only that request, not the server', async () => {
  const unheard: unknown[] = []
  const note = (error: unknown) => unheard.push(error)
  process.on('unhandledRejection', note)
  const failure = new Error('The database is away')
  const view = openView({
    caller: { email: 'irem@example.com', account: 'irem' },
    queries: { query: () => Promise.reject(failure) },
  } as unknown as Parameters<typeof openView>[0])
  await setImmediate()
  process.off('unhandledRejection', note)
  expect(unheard).toEqual([])
  await expect(view.show([])).rejects.toBe(failure)
})
