import { expect, test } from 'vitest'
import { countLateJobs, hurryJobs, listJobs, measureCapacity } from '#server/core/jobs/condition.ts'
import { openTestDoor } from '#tests/door.ts'

test('what waits to be done is known by its kind, and what has failed can be done at once', async () => {
  const { database, folder } = await openTestDoor([])
  const insert = (name: string, attempt: number, due: string) =>
    database.query(`insert into job (name, attempt, due) values ($1, $2, now() + $3::interval)`, [name, attempt, due])
  await insert('sendLetter', 0, '1 day')
  await insert('sendLetter', 3, '1 hour')
  await insert('paint', 0, '-10 minutes')
  const list = async () => (await listJobs(database)).filter(({ name }) => ['sendLetter', 'paint'].includes(name))
  expect(await list()).toMatchObject([
    { name: 'sendLetter', waiting: 2, failing: 1 },
    { name: 'paint', waiting: 1, failing: 0 },
  ])
  expect(await countLateJobs(database)).toBe(1)
  await hurryJobs(database, 'sendLetter')
  const [letters] = await list()
  expect(Date.parse(letters!.nextAt)).toBeLessThanOrEqual(Date.now())

  const { databaseBytes, freeBytes, diskBytes } = await measureCapacity(database, { DATA_DIR: folder })
  expect(databaseBytes).toBeGreaterThan(1_000_000)
  expect(freeBytes).toBeLessThan(diskBytes)
})
