/*
 * Sets up paintings whose price and buyers are hidden from whoever does not own the workspace,
 * then sends the same requests as Ada, who sees both fields, and as Bea, who does not. Bea owns a
 * second workspace, so what she sees has to be decided for each record and not once for her. The
 * tests share one database and the records made before them, and their order matters: later ones
 * raise the price of Tree and delete Sea, which earlier ones still look for.
 */
import { expect, test } from 'vitest'
import { z } from 'zod'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SearchResult } from '#common/search/results.ts'
import { member } from '#server/core/access.ts'
import { Answer } from '#server/core/door/answer.ts'
import { feature } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { named, openTestDoor } from '#tests/door.ts'

declare module '#common/core/records.ts' {
  interface Records {
    Painting: { name: string; price?: number; buyers?: string[]; room?: string }
  }
}

type Painting = RecordOf<'Painting'>
const gallery = {
  listAll: read<(input: object) => Painting[]>(),
  listEverywhere: read<(input: { atLeast?: number }) => Painting[]>(),
  find: read<(input: { text: string }) => SearchResult[]>(),
  getPrices: read<(input: { as: 'system' | 'caller' }) => unknown>(),
  getNews: read<(input: object) => unknown>(),
  raise: change<(input: { id: string; buyer: string }) => { painting: Painting; sold: Painting[] }>(),
}

/**
 * The rule below adds to this very array each time it is asked, so the last test has to empty it
 * in place.
 */
const asked: string[] = []
const museum = feature(gallery, f => {
  f.record('Painting', {
    fields: {
      name: z.string(),
      price: z.number().optional(),
      buyers: z.array(z.string()).optional(),
      room: z.string().optional(),
    },
    parent: 'Workspace',
    read: 'VIEW',
    write: 'EDIT',
    history: ['price', 'room'],
    search: ['name', 'buyers'],
    index: ['buyers'],
    found: ({ name }) => ({ kind: 'other', title: name, belongs_to: 'the museum' }),
    // The role decides: Bea gets an empty list in her own workspace and both fields in the other.
    // Room stays open to her, so a change of room and price together loses just a part.
    hiddenFrom({ email, isOwner }) {
      asked.push(email)
      return isOwner ? [] : ['price', 'buyers']
    },
  })
  // This reads with all fields, so what Bea may not see has to go when the answer is handed to
  // her, not when the list is read.
  f.function('listAll', { input: {}, access: member }, (_, c) => c.asSystem.list('Painting', { sort: 'name' }))
  f.function('listEverywhere', { input: { atLeast: z.number().optional() }, access: member }, ({ atLeast }, c) =>
    c.everywhere.list('Painting', {
      sort: 'name',
      where: atLeast ? [{ field: 'price', texts: [String(atLeast), ''], isRange: true }] : [],
    }),
  )
  f.function('find', { input: { text: z.string() }, access: member }, ({ text }, c) => c.find(text, 10))
  f.function('getPrices', { input: { as: z.enum(['system', 'caller']) }, access: member }, async ({ as }, c) =>
    toRecords(await (as === 'system' ? c.asSystem : c).lean('Painting', ['name', 'price'])),
  )
  f.function('getNews', { input: {}, access: member }, async (_, c) => ({ news: await c.histories('Painting') }))
  // The list is wrapped in an Answer with a status of its own, so hiding has to reach into such a
  // body too.
  f.path('GET /gallery', { input: {}, access: member, changes: false }, async (_, c) => {
    return new Answer({ all: await c.systemIn('cafe').list('Painting') }, { status: 203 })
  })
  f.function(
    'raise',
    { input: { id: z.string(), buyer: z.string() }, access: member, once: 'ROLE' },
    async ({ id, buyer }, c) => {
      // The callback must get the stored values even when Bea calls. With what she sees, the
      // defaults would step in, and a price of 40 would be stored as 0 instead of 80.
      const painting = await c.update('Painting', id, ({ price = 0, buyers = [] }) => ({
        price: price * 2,
        buyers: [...buyers, buyer],
      }))
      return { painting, sold: [await c.asSystem.get('Painting', id)] }
    },
  )
})

const { call, database } = await openTestDoor([museum])

// Bea has a workspace of her own.
await database.query(`insert into record (id, kind, home, parent, place, author, doc, keys) values
  ('cafe', 'Workspace', 'cafe', 'cafe', 'cafe', 'bea@example.com', '{"name": "Café", "owner_email": "bea@example.com"}', null),
  ('member-cafe', 'WorkspaceMembership', 'cafe', 'cafe', 'cafe', 'bea@example.com',
    '{"user_id": "bea", "user_email": "bea@example.com", "status": "active"}', '{user_id:bea}')`)
// The header puts Cat into Bea's own workspace; the paintings made without it lie where Ada is the
// owner.
await call('bea', 'POST /entities/Painting', { id: 'cat', name: 'Cat', price: 5 }, { 'x-workspace-id': 'cafe' })
await call('ada', 'POST /entities/Painting', { id: 'sea', name: 'Sea', price: 900, buyers: ['Louvre'] })
// A hidden and an open field change together: Bea's history must keep the room and lose the step
// from 900 to 1000.
await call('ada', 'PATCH /entities/Painting/sea', { price: 1000, room: 'Hall' })
await call('ada', 'POST /entities/Painting', { id: 'tree', name: 'Tree', price: 30 })
// Only the price changes here, from 30 to 40. Without it nothing is left of the change, and the
// query for the news drops the whole row for Bea.
await call('ada', 'PATCH /entities/Painting/tree', { price: 40 })

/**
 * Field names count as well, since even an empty price would tell that the field exists. The word
 * boundaries keep 900 and 1000 from matching inside longer runs of digits.
 */
const secrets = /price|buyers|Louvre|\b(1000|900)\b/
/**
 * A refusal is already a string. Anything else becomes JSON, where a field set to undefined
 * disappears, so one pattern can search the answer at any depth.
 */
const see = async (person: string, request: string, payload?: object, headers?: Record<string, string>) => {
  const answer = await call(person, request, payload, headers)
  return typeof answer === 'string' ? answer : JSON.stringify(answer)
}

test.for<[string, request: string, payload?: object]>([
  ['a list', 'GET /entities/Painting'],
  ['a page', 'POST /entities/Painting/filter', { includeSnapshot: true }],
  ['a record', 'GET /entities/Painting/sea'],
  ['its history', 'GET /entities/Painting/sea/history'],
  ['that of many', 'POST /functions/getNews', {}],
  ['the answer of a save', 'PATCH /entities/Painting/sea', { room: 'Hall' }],
  ['that of an empty one', 'PATCH /entities/Painting/sea', {}],
  ['what a function has read as the system', 'POST /functions/listAll', {}],
])('what is hidden from somebody is missing in %s', async ([, request, payload]) => {
  // Ada comes first to prove that the request brings out something to hide; otherwise an empty
  // answer would pass.
  expect(await see('ada', request, payload)).toMatch(secrets)
  const seen = await see('bea', request, payload)
  expect(seen).toMatch(/Sea|Hall/)
  expect(seen).not.toMatch(secrets)
})

test.for<[string, search: object, path?: string]>([
  ['a filter', { query: { price: 1000 } }],
  ['a filter by a list', { query: { buyers: 'Louvre' } }],
  ['a condition', { where: [{ field: 'price', texts: ['1', ''], isRange: true }] }],
  ['a condition on a list', { where: [{ field: ['name', 'buyers'], texts: ['Louvre'] }] }],
  ['an order', { sort: '-price' }],
  ['an order by number', { sort: 'buyers', order: 'count' }],
  ['a count', { field: 'price' }, 'count'],
  ['a count of a list', { field: 'buyers' }, 'count'],
])('whoever does not see a field finds nothing out by %s', async ([, search, path = 'filter']) => {
  expect(await see('ada', `POST /entities/Painting/${path}`, search)).toMatch(/Sea|1000|Louvre/)
  // It is a refusal and not an empty list, because the number or order of the hits would already
  // tell her something. One hidden field is enough, even beside an open one such as name.
  expect(await see('bea', `POST /entities/Painting/${path}`, search)).toBe('403 FIELD_HIDDEN')
})

test('a search for words finds by the title alone', async () => {
  const find = async (person: string, text: string) => {
    const { data } = await call(person, 'POST /functions/find', { text })
    const listed = await call(person, 'POST /entities/Painting/filter', { text })
    expect(listed).toHaveLength(data.length)
    return data.map(({ title }: SearchResult) => title)
  }
  // Louvre stands only among the buyers of Sea. Those are searched for Ada, while for Bea the
  // words are looked up in the title.
  expect([await find('ada', 'louvre'), await find('bea', 'louvre')]).toEqual([['Sea'], []])
  expect(await find('bea', 'sea')).toEqual(['Sea'])
})

test('who somebody is in the workspace of a record decides, wherever they read it', async () => {
  const list = async (input: object) =>
    (await call('bea', 'POST /functions/listEverywhere', input)).data.map(({ name, price }: Painting) => [name, price])
  // The map gives Sea and Tree a second element of undefined, because toEqual compares the lengths
  // of arrays and would not accept ['Sea'] alone.
  expect(await list({})).toEqual([['Cat', 5], ['Sea'], ['Tree']].map(([name, price]) => [name, price]))
  // Sea at 1000 and Tree at 40 lie in the range too, but their price counts as missing for Bea, so
  // they drop out without a refusal.
  expect(await list({ atLeast: 1 })).toEqual([['Cat', 5]])
  expect((await call('bea', 'GET /gallery')).all).toMatchObject([{ price: 5 }])
  // Ada has no role there.
  expect((await call('ada', 'GET /gallery')).all[0]).not.toHaveProperty('price')

  const read = async (as: string) => (await call('bea', 'POST /functions/getPrices', { as })).data[0].price
  expect([await read('caller'), await read('system')]).toEqual([null, expect.any(Number)])
})

test('what is worked out of a hidden field is right, and its answer hides it, also when it is asked for again', async () => {
  // Both calls carry the same name, so the second gets the kept answer. If it ran again, the price
  // would go from 80 to 160.
  const raise = () => call('bea', 'POST /functions/raise', { id: 'tree', buyer: 'Prado' }, named('raise'))
  const { data } = await raise()
  expect(data).toEqual({ painting: data.painting, sold: [data.painting] })
  expect(JSON.stringify(data)).not.toMatch(secrets)
  expect(await raise()).toEqual({ data })
  expect(await call('ada', 'GET /entities/Painting/tree')).toMatchObject({ price: 80, buyers: ['Prado'] })
  const [kept] = await database.query<{ answer: object }>('select answer from request where answer is not null')
  expect(JSON.stringify(kept)).not.toMatch(secrets)
})

test('the trash hides it too', async () => {
  await call('bea', 'DELETE /entities/Painting/sea')
  expect(await see('ada', 'GET /entities/TrashItem')).toMatch(secrets)
  const seen = await see('bea', 'GET /entities/TrashItem')
  expect(seen).toMatch('Sea')
  expect(seen).not.toMatch(secrets)
  expect(await see('bea', 'GET /entities/Painting/sea/history')).not.toMatch(secrets)
  // In the trash the whole painting lies in original_data, so this field is closed to Bea's
  // searches as soon as one kind hides something from her.
  const where = [{ field: 'original_data', texts: ['louvre'], isPart: true }]
  expect(await see('bea', 'POST /entities/TrashItem/filter', { where })).toBe('403 FIELD_HIDDEN')
})

test('it is asked once for each person and kind', async () => {
  // This first request may still ask the rule. The three after it must not, so its answer has to
  // last from one request to the next.
  await call('gil', 'GET /entities/Painting')
  asked.length = 0
  for (let times = 0; times < 3; times++) await call('gil', 'GET /entities/Painting')
  expect(asked).toEqual([])
})
