import { expect, test } from 'vitest'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import type { Database } from '#server/core/database/database.ts'
import { createCallers, outside } from '#server/core/reach/callers.ts'
import { makeMachineKey, openMachineKey } from '#server/core/reach/machineKeys.ts'
import { openTestDoor } from '#tests/door.ts'
import { seedCrowd } from '#tests/people.ts'

const { database } = await openTestDoor([])

test('who reaches what is read once after a change, however many ask for it, and again after a failure', async () => {
  await seedCrowd(database, 100)
  const asked: string[] = []
  let isBroken = false
  const watched: Database = {
    ...database,
    async query(sql, values) {
      asked.push(sql)
      if (isBroken && sql.includes('"isPrivate"')) throw new Error('Lost the connection')
      return database.query(sql, values)
    },
  }
  const { findCaller } = createCallers(watched)
  const enter = () =>
    Promise.all(
      Array.from({ length: 300 }, async (_, at) => (await findCaller(`person-${at % 100}`, 'workspace')).reach),
    )
  const share = () =>
    database.query(`insert into home values ('workspace', 1)
    on conflict (id) do update set access = home.access + 1`)

  for (const level of ['EDIT', undefined]) {
    const reached = await enter()
    expect(new Set(reached.map(reach => reach.get('studio')))).toEqual(new Set([level]))
    expect(asked.length).toBeLessThan(10)
    asked.length = 0
    await enter()
    expect(asked.length).toBeLessThan(3) // nothing but the sessions
    await database.query(`update record set doc = doc || '{"is_private": true}' where id = 'studio'`)
    await share()
    asked.length = 0
  }
  isBroken = true
  await expect(enter()).rejects.toThrow('Lost')
  isBroken = false
  expect(await enter()).toHaveLength(300)
})

test('whoever looks through all their workspaces takes time of their own, and nobody waits for that', async () => {
  let go!: () => void
  const turn = new Promise<void>(resolve => (go = resolve))
  const asked: string[] = []
  const query: Database['query'] = async (...question) => {
    asked.push(question[0])
    return database.query(...question)
  }
  const share: Database['for'] = person => ({
    ...database.for(person),
    async query(...question) {
      if (question[0].includes('"isPrivate"')) await turn
      return database.query(...question)
    },
  })
  const { findCaller, findEverywhere } = createCallers({ ...database, query, for: share })
  const everywhere = findEverywhere(outside('bea', 'bea@example.com'))
  await expect.poll(() => findCaller('ada', 'workspace')).toMatchObject({ account: 'ada' })
  const sofar = asked.length
  go()
  expect((await everywhere).map(({ workspace }) => workspace)).toEqual(['', 'workspace'])
  expect(asked).toHaveLength(sofar)
})

test('nobody acts in the name of somebody whom the platform has shut out, however they were known before', async () => {
  const { findMember } = createCallers(database)
  const find = () => findMember({ account: 'bea', email: 'bea@example.com' }, 'workspace')
  const shown = { workspace: 'workspace', scope: 'crm:read' }
  const key = { home: 'workspace', purpose: 'api', name: 'Shop', scopes: ['crm:read'], until: null } as const
  const token = await makeMachineKey(database, { ...key, author: 'bea@example.com' })
  expect(await find()).toMatchObject({ standing: 'EDIT' })
  await openMachineKey(database, { ...shown, token })
  await updateAccount(database, 'bea', { status: 'DISABLED' })
  expect(await find()).toBeUndefined()
  await expect(openMachineKey(database, { ...shown, token })).rejects.toMatchObject({ status: 403 })
  await updateAccount(database, 'bea', { status: 'ACTIVE' })
  expect(await find()).toMatchObject({ standing: 'EDIT' })
})
