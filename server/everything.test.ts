import { expect, test } from 'vitest'
import { z } from 'zod'
import type { ServerFunctions } from '#common/core/functions.ts'
import { memberOrPartner, type Rule } from '#server/core/access.ts'
import type { Feature } from '#server/core/feature.ts'
import { grants } from '#server/core/grants.ts'
import { everyone } from '#server/core/people.ts'
import { createKinds } from '#server/core/records/kinds.ts'
import { trashItems } from '#server/core/records/trashItems.ts'
import { readSettings } from '#server/core/settings.ts'
import { openTestDoor } from '#tests/door.ts'
import { seedPartner } from '#tests/people.ts'
import { sampleOf } from '#tests/samples.ts'

// Goes through all that is registered, with a record of each kind: a new feature is tried out here without a word.

const features = Object.values(
  import.meta.glob<Feature>(['./**/feature.ts', '!./core/*'], { import: 'default', eager: true }),
)
const { call, database, door } = await openTestDoor(features)
await seedPartner(database)

interface Call {
  name: string
  request: string
  input: z.ZodRawShape
  rules: Rule<unknown>[]
}
const kinds = createKinds()
const samples = new Map<string, { fields: z.ZodRawShape; sample?: object }>()
const calls: Call[] = []
for (const { register } of [grants, trashItems, ...features])
  register({
    settings: readSettings({}),
    job: () => {},
    follow: () => {},
    pageSource: () => {},
    message: () => {},
    record(name, rules) {
      kinds.register(name, rules)
      samples.set(name, rules as never)
    },
    function: (name, { input, access }) =>
      calls.push({ name, request: `POST /functions/${name}`, input, rules: [access].flat() }),
    path: (name, { input, access }) => calls.push({ name, request: name, input, rules: [access].flat() }),
  })

/** Ada has a record of every kind, and each lies in her record of another kind. */
const idOf = (kind: string) => (kind === 'Workspace' ? 'workspace' : `sample-${kind}`)
const made = new Map([['Workspace', Promise.resolve<Record<string, unknown>>({})]])

function make(name: string) {
  const record = made.get(name) ?? create(name)
  made.set(name, record)
  return record
}

async function create(name: string) {
  try {
    const { fields, sample } = samples.get(name)!
    const record: Record<string, unknown> = { ...(sampleOf(z.object(fields)) as object), id: idOf(name) }
    for (const [above, field] of kinds.get(name).parents ?? []) if (field in record) record[field] = idOf(above)
    Object.assign(record, sample)
    const [above] = kinds.get(name).claimOf(record).parent ?? []
    if (above) await make(above)
    await door.change({ account: 'ada', email: 'ada@example.com' }, c =>
      c.systemIn('workspace').create(name as never, record as never),
    )
    return record
  } catch (error) {
    const advice = `The schemas of ${name} do not say enough to try it out. Please add to its registration what is missing:`
    throw new Error(`${advice}\n  sample: { color: '#fff', list_id: 'sample-List' }\n${String(error)}`, {
      cause: error,
    })
  }
}

/** What becomes of a call. Wrong input is no refusal: whoever may not call hears nothing of their input. */
async function outcome(person: string, request: string, payload?: object) {
  const answer = await call(person, request, payload)
  const status = typeof answer === 'string' ? answer.slice(0, 3) : ''
  const outcomes: Record<string, string> = { 401: 'signed out', 403: 'refused', 404: 'refused', 500: 'failed' }
  return outcomes[status] ?? 'served'
}

/** Some things everybody in a workspace may know, guests too. */
const isOpen = async (name: string) =>
  !!kinds
    .get(name)
    .readersOf(await make(name))
    ?.includes(everyone)

test.for([...samples.keys()])('%s', async name => {
  const isForAll = await isOpen(name)
  const { home, write } = kinds.get(name)
  const one = `/entities/${name}/${idOf(name)}`
  expect({
    'the owner reads': await outcome('ada', `GET ${one}`),
    'the owner changes': await outcome('ada', `PATCH ${one}`, {}),
    'a colleague reads': home === 'workspace' || (await outcome('bea', `GET ${one}`)),
    'a guest reads': await outcome('gil', `GET ${one}`),
    'a guest changes': await outcome('gil', `PATCH ${one}`, {}),
    'a stranger reads': await outcome('una', `GET ${one}`),
    'a stranger changes': await outcome('una', `PATCH ${one}`, {}),
    'a partner reads': await outcome('pia', `GET ${one}`),
    'a partner changes': await outcome('pia', `PATCH ${one}`, {}),
    'an ended session reads': await outcome('nobody', `GET ${one}`),
  }).toEqual({
    'the owner reads': 'served',
    'the owner changes': write === 'SYSTEM' ? 'refused' : 'served',
    'a colleague reads': home === 'workspace' || 'refused',
    'a guest reads': isForAll ? 'served' : 'refused',
    'a guest changes': 'refused',
    'a stranger reads': 'refused',
    'a stranger changes': 'refused',
    'a partner reads': 'refused',
    'a partner changes': 'refused',
    'an ended session reads': 'signed out',
  })
})

const guarded = calls.filter(({ rules }) => rules.some(({ needs }) => needs !== 'nothing'))

test.for(guarded.map(each => [each.name, each] as const))('%s', async ([, { request, input, rules }]) => {
  const values = sampleOf(z.object(input)) as Record<string, string>
  if ('workspace_id' in values) values.workspace_id = 'workspace'
  const subjects = rules.flatMap(({ about }) => (about ? [about] : []))
  let isForSome = false
  for (const [kind, field] of subjects) {
    isForSome ||= !(await isOpen(kind))
    values[field] = idOf(kind)
  }
  const address = request.replace(/:(\w+)/g, (_, field) => encodeURIComponent(values[field]!))
  const payload = address.startsWith('GET') ? undefined : values
  const asked = payload ? address : `${address}?${new URLSearchParams(values)}`
  const ask = (person: string) => outcome(person, asked, payload)

  const isForMembers = rules.some(({ needs }) => needs === 'workspace' || needs === 'place')
  const isForPartners = rules.every(rule => rule === memberOrPartner)
  expect({
    'an ended session': await ask('nobody'),
    'a stranger': !isForMembers || (await ask('una')),
    'a partner gets in': isForMembers && !isForPartners && typeof (await call('pia', asked, payload)) !== 'string',
    'a guest': !isForSome || (await ask('gil')),
    'the owner': !isForSome || (await ask('ada')),
  }).toEqual({
    'an ended session': 'signed out',
    'a stranger': !isForMembers || 'refused',
    'a partner gets in': false,
    'a guest': !isForSome || 'refused',
    'the owner': !isForSome || 'served',
  })
})

test('the server has all functions that browsers call', () => {
  const known = import.meta.glob<ServerFunctions>(['../common/**/functions.ts', '!../common/core/*'], { eager: true })
  const names = Object.values(known).flatMap(functions => Object.keys(functions))
  expect(calls.map(({ name }) => name)).toEqual(expect.arrayContaining(names))
})
