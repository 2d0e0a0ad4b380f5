import { expect, test } from 'vitest'
import { NOBODYS } from '#common/access/permissions.ts'
import type { ServerFunctions } from '#common/core/functions.ts'
import { fieldPermission } from '#common/crm/governance/fieldAccess.ts'
import { memberOrPartner } from '#server/core/access.ts'
import { everyone, withGuests } from '#server/core/reach/people.ts'
import { idOf, openEverything } from '#tests/everything.ts'
import { seedPartner } from '#tests/people.ts'

// Goes through all that is registered, with a record of each kind: a new feature is tried out here without a word.

const { call, calls, database, door, fill, inputOf, kinds, make, samples } = await openEverything()
await seedPartner(database)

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
    ?.some(reader => reader === everyone || reader === withGuests)

test.for([...samples.keys()])('%s', async name => {
  const isForAll = await isOpen(name)
  const kind = kinds.get(name)
  const { home, write, permissions } = kind
  const { others } = kind.ownPeopleOf(await make(name), 'ada@example.com')
  const isForColleagues = home === 'workspace' && others !== 'NONE' && !permissions.read
  const isLeft = !isForColleagues || others === 'VIEW' || others === 'COMMENT'
  const one = `/entities/${name}/${idOf(name)}`
  expect({
    'the owner reads': await outcome('ada', `GET ${one}`),
    'the owner changes': await outcome('ada', `PATCH ${one}`, {}),
    'a colleague reads': isForColleagues || (await outcome('bea', `GET ${one}`)),
    'a colleague changes': !isLeft || (await outcome('bea', `PATCH ${one}`, {})),
    'a guest reads': await outcome('gil', `GET ${one}`),
    'a guest changes': await outcome('gil', `PATCH ${one}`, {}),
    'a stranger reads': await outcome('una', `GET ${one}`),
    'a stranger changes': await outcome('una', `PATCH ${one}`, {}),
    'a partner reads': await outcome('pia', `GET ${one}`),
    'a partner changes': await outcome('pia', `PATCH ${one}`, {}),
    'an ended session reads': await outcome('nobody', `GET ${one}`),
  }).toEqual({
    'the owner reads': permissions.read === NOBODYS ? 'refused' : 'served',
    'the owner changes': write === 'SYSTEM' ? 'refused' : 'served',
    'a colleague reads': isForColleagues || 'refused',
    'a colleague changes': !isLeft || 'refused',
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

test.for(guarded.map(each => [each.name, each] as const))('%s', async ([, each]) => {
  const { request, rules } = each
  let isForSome = false
  for (const { about } of rules) if (about) isForSome ||= !(await isOpen(about[0]))
  const [asked, payload] = fill(request, inputOf(each))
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

const known = import.meta.glob<ServerFunctions>(['../common/**/functions.ts', '!../common/core/*'], { eager: true })

test('the server has all functions that browsers call', () => {
  const names = Object.values(known).flatMap(functions => Object.keys(functions))
  expect(calls.map(({ name }) => name)).toEqual(expect.arrayContaining(names))
})

test('what a role does not see is in no answer to its people', async () => {
  const secret = 'Kept from Bea'
  const sums = '98765.43'
  const contact = { kind: 'EMAIL', value: secret, normalized_value: secret } as const
  const texts = { source: secret, qualification: secret, description: secret, close_reason: secret }
  await Promise.all([...samples.keys()].map(name => make(name)))
  await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
    const inside = c.systemIn('workspace')
    await inside.update('CrmRecord', idOf('CrmRecord'), { ...texts, amount: sums })
    await inside.update('CrmCustomer', idOf('CrmCustomer'), { contact_points: [contact], contact_keys: [secret] })
    await inside.update('CrmPropertyValue', idOf('CrmPropertyValue'), { value: secret })
    const { key } = await inside.get('CrmProperty', idOf('CrmProperty'))
    const closed = [...Object.keys(texts), 'amount', 'contact_points', `own_${key}`]
    await inside.update('Role', 'workspace-user', {
      field_permissions: Object.fromEntries(closed.map(name => [fieldPermission(name, 'read'), false as const])),
    })
    // She is let in as an admin would be, so that nothing but this keeps her from anything.
    await inside.update('WorkspaceMembership', 'member-bea', { permissions: ['*'] })
  })

  // All that she can read, and then whatever she can change in the CRM.
  const named = (isAsked: (path: string, changes: boolean) => boolean) =>
    Object.entries(known).flatMap(([path, functions]) =>
      Object.keys(functions).filter(name => isAsked(path, functions[name]!.changes)),
    )
  const names = [...named((_, changes) => !changes), ...named((path, changes) => changes && path.includes('/crm/'))]
  const requests = [
    ...[...samples.keys()].map(name => [`GET /entities/${name}`] as const),
    ...['CrmRecord', 'CrmCustomer'].map(name => [`GET /entities/${name}/${idOf(name)}/history`] as const),
    ...calls.filter(({ request }) => request.startsWith('GET')).map(each => fill(each.request, inputOf(each, true))),
    ...names.map(name =>
      fill(
        `POST /functions/${name}`,
        inputOf(
          calls.find(each => each.name === name)!,
          true,
        ),
      ),
    ),
  ]
  const telling: string[] = []
  for (const [at, [request, payload]] of requests.entries()) {
    const answer = JSON.stringify(await call('bea', request, payload, { 'idempotency-key': `request-${at}` }))
    if (answer?.includes(secret) || answer?.includes(sums)) telling.push(request)
  }
  expect(telling).toEqual([])
  expect(await call('bea', `GET /entities/CrmRecord/${idOf('CrmRecord')}`)).toHaveProperty('title')
  expect(JSON.stringify(await call('ada', `GET /entities/CrmRecord/${idOf('CrmRecord')}`))).toContain(secret)
})
