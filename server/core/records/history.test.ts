/*
 * Changes bridges, and the echoes that lie in them, and reads back what their history holds: for
 * one record page by page, for several together, and with the cause that a change passes on to
 * followers and jobs. The guard is withheld from everybody but Ada, and a private bridge is out of
 * Bea's reach, so the same history is often compared for both. All tests use one database and one
 * list of what the followers have heard.
 */
import { expect, test } from 'vitest'
import { z } from 'zod'
import { change, read } from '#common/core/functions.ts'
import type { Cause, PastChange } from '#common/core/history.ts'
import { member } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { openTestDoor } from '#tests/door.ts'

declare module '#common/core/records.ts' {
  interface Records {
    Bridge: {
      name: string
      state?: string | null
      toll?: { day: number; night: number }
      guard?: string
      is_private?: boolean
    }
    Echo: { bridge_id: string; text: string }
  }
}

const guardLater = job<{ id: string }>('guardLater')
const closeBridges = {
  closeBridge: change<(input: { id: string; rules: string[] }) => void>(),
  getBridgeNews: read<(input: { until?: string; limit?: number }) => PastChange<'Bridge'>[]>(),
}
/**
 * Both followers below write here during all the tests, so whoever looks into it has to empty it
 * first.
 */
const heard: { by: string; changed: object; cause?: Cause }[] = []

const bridges = feature(closeBridges, f => {
  f.record('Bridge', {
    fields: {
      name: z.string(),
      state: z.string().nullish(),
      toll: z.object({ day: z.number(), night: z.number() }).optional(),
      guard: z.string().optional(),
      is_private: z.boolean().optional(),
    },
    parent: 'Workspace',
    read: 'VIEW',
    write: 'EDIT',
    // Setting this field takes a bridge, and with it its history, out of Bea's reach, while Ada
    // keeps both.
    isPlace: ({ is_private }) => !!is_private,
    history: ['state', 'toll', 'guard'],
    withheld: { fields: ['guard'], from: (_, email) => email !== 'ada@example.com' },
  })
  f.record('Echo', {
    fields: { bridge_id: z.string(), text: z.string() },
    history: ['text'],
    parent: 'Bridge',
    read: 'VIEW',
    write: 'EDIT',
    isUnwatched: true,
  })
  // A new state on an existing bridge gives an Echo; the state of a bridge just created does not,
  // and a state set to null gives an empty text. The follower of Echo writes no record, so the
  // chain ends there.
  f.follow('Bridge', async (changes, c) => {
    for (const { id, author: by, changed, action } of changes) {
      heard.push({ by, changed, cause: c.caller.cause })
      if (action === 'updated' && changed.state)
        await c.asSystem.create('Echo', { bridge_id: id, text: changed.state.to ?? '' })
    }
  })
  f.follow('Echo', (_, c) => void heard.push({ by: 'echo', changed: {}, cause: c.caller.cause }))
  f.function(
    'getBridgeNews',
    { input: { until: z.string().optional(), limit: z.number().optional() }, access: member },
    (part, c) =>
      c.histories('Bridge', { where: [{ field: 'name', texts: ['ferry'], isPart: true, isNot: true }], ...part }),
  )
  // A job runs apart from the request that has started it, so it names the workspace itself.
  f.job(guardLater, ({ id }, { change }) => change(c => c.systemIn('workspace').update('Bridge', id, { guard: 'Cem' })))
  f.function(
    'closeBridge',
    { input: { id: z.string(), rules: z.array(z.string()) }, access: member },
    async (input, c) => {
      // The cause goes with what is done through byRule, the job included, while c goes on without
      // one. A single call thus leaves changes with and without a cause.
      const byRule = c.because({ rules: input.rules })
      await byRule.update('Bridge', input.id, { state: 'closed' })
      await byRule.start(guardLater, { id: input.id })
      await c.update('Bridge', input.id, { guard: 'Gil' })
    },
  )
})

const { call, database } = await openTestDoor([bridges])

test('who reads a record reads what has become of it, page by page, also when it is deleted', async () => {
  await call('ada', 'POST /entities/Bridge', {
    id: 'old',
    name: 'Old bridge',
    state: 'open',
    toll: { night: 1, day: 2 },
  })
  // Of these three fields only state enters the history: name has none, and the toll is the same
  // with its keys in another order.
  await call('ada', 'PATCH /entities/Bridge/old', { state: 'narrow', toll: { day: 2, night: 1 }, name: 'Older bridge' })
  await call('ada', 'PATCH /entities/Bridge/old', { guard: 'Bea' })
  await call('ada', 'PATCH /entities/Bridge/old', { name: 'Oldest bridge', state: 'narrow' }) // nothing that is kept
  await call('bea', 'PATCH /entities/Bridge/old', { toll: { day: 3, night: 1 }, state: null })

  // A refusal is a string without rows and comes back as it is, so the same helper serves for
  // changes and for errors.
  const read = async (person: string, rest = '') => {
    const answer = await call(person, `GET /entities/Bridge/old/history${rest}`)
    return answer.rows?.map((row: { created_by: string; changed: object }) => [row.created_by, row.changed]) ?? answer
  }
  const toll = { from: { day: 2, night: 1 }, to: { day: 3, night: 1 } }
  const byBea = ['bea@example.com', { toll, state: { from: 'narrow', to: null } }]
  const guarded = ['ada@example.com', { guard: { from: null, to: 'Bea' } }]
  const narrowed = ['ada@example.com', { state: { from: 'open', to: 'narrow' } }]
  expect(await read('ada')).toEqual([byBea, guarded, narrowed])
  // The change of the guard is missing as a whole, since nothing else was changed with it.
  expect(await read('bea')).toEqual([byBea, narrowed])
  // With a limit of 1 the query asks for 2 rows. The second only proves that there is more and is
  // dropped, and next is the time of the row that stays.
  const first = await call('bea', 'GET /entities/Bridge/old/history?limit=1')
  expect(first).toMatchObject({ hasMore: true, rows: [{}] })
  // The next page starts strictly before that time. The withheld change between the two takes up
  // no place, as the query leaves it out before it counts.
  expect(await read('bea', `?after=${encodeURIComponent(first.next)}`)).toEqual([narrowed])
  expect(await read('bea', '?after=yesterday')).toBe('400 WRONG_INPUT')
  expect(await read('una')).toMatch(/^40[34]/)

  await call('ada', 'POST /entities/Echo', { id: 'hello', bridge_id: 'old', text: 'Hello' })
  await call('ada', 'PATCH /entities/Echo/hello', { text: 'Hello, hello' })
  expect(await call('ada', 'GET /entities/Echo/hello/history')).toMatchObject({ rows: [{}] })
  // This field has no history of its own, so Ada still finds three changes further down.
  await call('ada', 'PATCH /entities/Bridge/old', { is_private: true })
  expect(await read('bea')).toBe('404 NOT_FOUND')
  await call('ada', 'DELETE /entities/Bridge/old')
  expect(await read('bea')).toBe('404 NOT_FOUND')
  expect(await read('ada')).toHaveLength(3)
  expect(await call('ada', 'GET /entities/Echo/hello/history')).toBe('404 NOT_FOUND') // it need not have been hers
  const [item] = await call('ada', 'GET /entities/TrashItem')
  await call('ada', `POST /entities/TrashItem/${item.id}/restore`)
  expect(await read('ada')).toHaveLength(3)

  // Whoever takes the id later inherits nothing.
  await call('ada', 'DELETE /entities/Bridge/old')
  await call('ada', 'DELETE /entities/TrashItem')
  // A select without columns still returns a row for each match, so the length counts all changes
  // left, those of the Echo among them.
  expect(await database.query('select from history')).toHaveLength(0)
})

test('the history of several records is read together, as far as somebody reads them', async () => {
  const ids = ['north', 'south', 'ferry']
  for (const id of ids)
    await call('ada', 'POST /entities/Bridge', { id, name: id, state: 'open', is_private: id === 'south' })
  // The guard changes here too, yet it is missing below even for Ada: when many records are read
  // together, a withheld field is left out for all.
  for (const id of ids) await call('ada', `PATCH /entities/Bridge/${id}`, { state: 'closed', guard: 'Bea' })
  await call('ada', 'PATCH /entities/Bridge/north', { state: 'open' })
  const news = async (person: string, part = {}) => {
    const { data: rows } = await call(person, 'POST /functions/getBridgeNews', part)
    return rows.map((row: { record_id: string; changed: { state: { to: string } } }) => [row.record_id, row.changed])
  }
  const closed = { state: { from: 'open', to: 'closed' } }
  const opened = ['north', { state: { from: 'closed', to: 'open' } }]
  expect(await news('ada')).toEqual([opened, ['south', closed], ['north', closed]])
  expect(await news('bea')).toEqual([opened, ['north', closed]])
  const { data } = await call('ada', 'POST /functions/getBridgeNews', {})
  const until = data[1].created_date
  // Unlike after in the history of one record, until includes its own instant. The change of south
  // comes first, and the later one of north is left out.
  expect(await news('ada', { until, limit: 1 })).toEqual([['south', closed]])
  for (const id of ids) await call('ada', `DELETE /entities/Bridge/${id}`)
})

test('whoever follows a kind hears who has changed what and why, and what follows has the same cause', async () => {
  await call('bea', 'POST /entities/Bridge', { id: 'new', name: 'New bridge' })
  // What was heard of earlier bridges, and of the creation of this one, would otherwise come
  // before the three entries expected.
  heard.length = 0
  await call('bea', 'POST /functions/closeBridge', { id: 'new', rules: ['storm', 'night'] })
  const cause = { rules: ['storm', 'night'] }
  // The job adds another change whenever it gets to run, so only the first three are compared.
  expect(heard.slice(0, 3)).toEqual([
    { by: 'bea@example.com', changed: { state: { from: null, to: 'closed' } }, cause },
    { by: 'bea@example.com', changed: { guard: { from: null, to: 'Gil' } }, cause: undefined },
    { by: 'echo', changed: {}, cause },
  ])
  // Ada has to read this, because two of the three changes are of the guard alone and would be
  // missing for Bea.
  const readCauses = async () =>
    (await call('ada', 'GET /entities/Bridge/new/history')).rows.map((row: { cause: Cause }) => row.cause)
  // What a job does later has the cause of the change that has started it.
  await expect.poll(readCauses).toEqual([cause, null, cause])
  const echoes = await database.query(`select from event where changes @> '[{"entity": "Echo"}]'`)
  expect(echoes).toHaveLength(0)
})
