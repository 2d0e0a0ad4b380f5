import { expect, test } from 'vitest'
import { z } from 'zod'
import { anyone, member, type Rule } from '#server/core/access.ts'
import { once } from '#server/core/door/ledger.ts'
import { notFound, wrongInput } from '#server/core/errors.ts'
import { feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'

let sold = 0
let failure: Error | undefined
let closed = ''
let oven: Promise<void> | undefined
const withTicket: Rule<{ ticket: string }> = {
  needs: 'nothing',
  check({ ticket }) {
    if (!ticket.startsWith('ticket')) throw notFound()
  },
}
const atOpenStall: Rule<{ stall: string }> = {
  needs: 'workspace',
  check({ stall }) {
    if (stall === closed) throw notFound()
  },
}
declare module '#common/core/records.ts' {
  interface Records {
    Recipe: { text: string }
  }
}
const shop = feature({}, f => {
  f.record('Recipe', { fields: { text: z.string() }, parent: 'Workspace', read: 'VIEW', write: 'VIEW' })
  const sell = (cake: string) => {
    if (cake === 'none') throw wrongInput('There is no such cake.')
    return { number: ++sold, cake, pin: '1234' }
  }
  const input = { cake: z.string() }
  // The families are those of the product, and any will do.
  f.path('POST /orders', { input, access: member, changes: true, once: 'ROLE', secrets: ['pin'] }, ({ cake }) =>
    sell(cake),
  )
  f.path('POST /visitors', { input, access: anyone({ most: 100 }), changes: true, once: 'ROLE' }, ({ cake }) =>
    sell(cake),
  )
  f.path('POST /baked', { input, access: member, changes: false, once: 'ROLE' }, ({ cake }) => {
    if (failure) throw failure
    return sell(cake)
  })
  f.path(
    'POST /stalls/:stall/cakes',
    { input: { ...input, stall: z.string() }, access: atOpenStall, changes: true, once: 'ROLE' },
    ({ cake }) => sell(cake),
  )
  f.path(
    'POST /fair',
    {
      input: { ...input, ticket: z.string() },
      access: withTicket,
      changes: true,
      once: 'ROLE',
      secrets: ['pin', 'ticket'],
    },
    ({ cake }) => sell(cake),
  )
  f.path('POST /slow', { input, access: member, changes: true, once: 'ROLE' }, async ({ cake }) => {
    await oven
    return sell(cake)
  })
  const locked = { box: z.object({ password: z.string() }) }
  f.path('POST /locked', { input: locked, access: member, changes: true, once: 'ROLE' }, () => sell('locked'))
  f.path('POST /oven', { input, access: member, changes: true }, ({ cake }, c) =>
    once(c, `filled ${cake}`, { cake }, async () => sell(cake)),
  )
})
const { call, database, endWaits } = await openTestDoor([shop])

const named = (key: string, subject = '') => ({ 'idempotency-key': `order-no-${key}`, 'x-request-subject': subject })
const buy = (key: string, cake: string, person = 'ada') => call(person, 'POST /orders', { cake }, named(key))
const check = (key: string, person = 'ada', subject = '') => call(person, 'POST /requests', {}, named(key, subject))
const cancel = (key: string, person = 'ada', subject = '') =>
  call(person, 'POST /requests', { cancel: true }, named(key, subject))

test('a request with a key happens once, unless it fails', async () => {
  const orders = await Promise.all(Array.from({ length: 5 }, () => buy('1', 'apple')))
  expect(orders.map(({ number }) => number)).toEqual([1, 1, 1, 1, 1])
  expect(await buy('1', 'plum')).toBe('409 REQUEST_KEY_USED')
  expect(await buy('1', 'plum', 'bea')).toMatchObject({ number: 2 })
  expect(await buy('2', 'none')).toBe('400 WRONG_INPUT')
  expect(await buy('2', 'apple')).toMatchObject({ number: 3 })
  expect(await call('ada', 'POST /orders', { cake: 'apple' })).toMatchObject({ number: 4 }) // it has no key
  // Programs name it in what they send.
  const order = { cake: 'apple', operation_id: 'order-of-program' }
  for (const [person, path, number] of [
    ['ada', 'orders', 5],
    ['nobody', 'visitors', 6],
  ])
    for (let time = 0; time < 2; time++)
      expect(await call(`${person}`, `POST /${path}`, order)).toMatchObject({ number })
})

test('whoever has got no answer hears what came of it, but for its secrets, or takes it back for good', async () => {
  expect(await check('3')).toEqual({ state: 'open' })
  expect(await buy('3', 'apple')).toMatchObject({ cake: 'apple', pin: '1234' })
  const number = sold
  for (const ask of [check, cancel, check])
    expect(await ask('3')).toEqual({ state: 'done', answer: { number, cake: 'apple' } })
  expect(await check('3', 'bea')).toEqual({ state: 'open' })
  expect(await cancel('4')).toEqual({ state: 'cancelled' })
  expect(await buy('4', 'apple')).toBe('409 REQUEST_CANCELLED')
  expect(await check('4')).toEqual({ state: 'cancelled' })
})

test('whoever asks for what is under way hears so soon, and keeps nobody else from changing anything', async () => {
  let open!: () => void
  oven = new Promise(resolve => (open = resolve))
  const order = call('ada', 'POST /slow', { cake: 'plum' }, named('13'))
  await expect.poll(() => check('13')).toEqual({ state: 'running' })
  let heard = 0
  const questions = Array.from({ length: 20 }, () => check('13').finally(() => heard++))
  expect(await buy('14', 'apple', 'bea')).toMatchObject({ cake: 'apple' })
  expect(heard).toBe(0)
  open()
  expect(await order).toMatchObject({ cake: 'plum' })
  await Promise.all(questions)
  expect(await check('13')).toMatchObject({ state: 'done' })
})

test('a request belongs to what it is about where nobody has signed in', async () => {
  const order = (subject: string, person = 'nobody') =>
    call(person, 'POST /visitors', { cake: 'plum' }, named('5', subject))
  const { number } = await order('stall')
  expect(await order('stall', 'ada')).toMatchObject({ number }) // on a page for all, nobody is anybody
  expect(await order('market')).toMatchObject({ number: number + 1 })
  for (const person of ['nobody', 'ada'])
    expect(await check('5', person, 'stall')).toMatchObject({ state: 'done', answer: { number } })
  expect(await check('5', 'nobody', 'elsewhere')).toEqual({ state: 'open' })
  expect(await cancel('6', 'nobody', 'stall')).toEqual({ state: 'cancelled' })
})

test('nobody fills the disk by cancelling requests that never were', async () => {
  const subject = 'x'.repeat(1000)
  for (const [person, about] of [
    ['gil', ''],
    ['nobody', subject],
  ] as const) {
    const cancelled = await Promise.all(Array.from({ length: 101 }, (_, at) => cancel(`never-${at}`, person, about)))
    expect(new Set(cancelled.map(answer => answer.state ?? answer))).toEqual(
      new Set(['cancelled', '429 TOO_MANY_ATTEMPTS']),
    )
  }
  const [{ bytes } = { bytes: 0 }] = await database.query<{ bytes: number }>(
    `select max(pg_column_size(request)) bytes from request where key like '%never%'`,
  )
  expect(bytes).toBeLessThan(300)
})

test('whoever has lost the right since hears only that it was done', async () => {
  const order = () => call('bea', 'POST /stalls/left/cakes', { cake: 'plum' }, named('7'))
  await order()
  expect(await check('7', 'bea')).toMatchObject({ state: 'done', answer: { cake: 'plum' } })
  closed = 'left'
  expect(await check('7', 'bea')).toEqual({ state: 'done' })
  expect(await order()).toBe('409 REQUEST_DONE')
})

test('what opens something to whoever knows it is not kept either', async () => {
  const order = { cake: 'plum', ticket: 'ticket-secret' }
  expect(await call('nobody', 'POST /fair', order, named('12', 'fair'))).toMatchObject({ cake: 'plum' })
  expect(await check('12', 'nobody', 'fair')).toEqual({ state: 'done' })
  const rows = await database.query(`select * from request where key = 'order-no-12'`)
  expect(rows).toMatchObject([{ answer: { cake: 'plum' } }])
  expect(JSON.stringify(rows)).not.toMatch(/ticket-secret|"1234"|fair"/)
})

test('a record that a browser makes without a function can be asked for too', async () => {
  const note = () => call('bea', 'POST /entities/Recipe', { text: 'Cherries' }, named('11'))
  const made = await note()
  expect(await note()).toEqual(made)
  expect(await check('11', 'bea')).toEqual({ state: 'done', answer: made })
  await call('bea', `DELETE /entities/Recipe/${made.id}`)
  expect(await check('11', 'bea')).toEqual({ state: 'done' })
})

test('what reaches beyond the server can not be cancelled once it has begun, unless it refuses', async () => {
  const bake = (key: string) => call('ada', 'POST /baked', { cake: 'plum' }, named(key))
  failure = wrongInput('The oven is cold.')
  expect(await bake('8')).toBe('400 WRONG_INPUT')
  failure = new Error('The oven has fallen silent')
  expect(await bake('8')).toBe('500 FAILED')
  expect(await cancel('8')).toEqual({ state: 'lost' })
  failure = undefined
  expect(await bake('8')).toBe('409 REQUEST_BEGUN')
  expect(await bake('9')).toMatchObject({ cake: 'plum' })
  expect(await cancel('9')).toMatchObject({ state: 'done' })
})

test('what a browser has asked for is forgotten when it can not ask again, and what stands for a record never', async () => {
  const fill = () => call('ada', 'POST /oven', { cake: 'cherry' })
  const filled = await fill()
  const { number } = await buy('10', 'apple')
  const passDays = async (days: number) => {
    await database.query(`update request set created = created - $1 * interval '1 day'`, [days])
    await endWaits('tidyRequests')
  }
  await passDays(99)
  expect(await buy('10', 'apple')).toMatchObject({ number })
  await passDays(2)
  await expect.poll(() => check('10')).toEqual({ state: 'open' })
  expect(await fill()).toEqual(filled)
})

test('nothing that is kept of a request depends on a password in it', async () => {
  const keep = (key: string, password: string) => call('ada', 'POST /locked', { box: { password } }, named(key))
  await keep('locked-1', 'apple')
  await keep('locked-2', 'plum')
  const rows = await database.query<{ body: string }>(`select distinct body from request where key like '%locked%'`)
  expect(rows).toHaveLength(1)
})
