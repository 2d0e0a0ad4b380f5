import { expect, test } from 'vitest'
import { z } from 'zod'
import { principalKey } from '#common/access/principals.ts'
import { type Level, levels } from '#common/access/reach.ts'
import { read } from '#common/core/functions.ts'
import type { Kind } from '#common/core/records.ts'
import account from '#server/account/feature.ts'
import chat from '#server/chat/feature.ts'
import comments from '#server/comments/feature.ts'
import { memberOrPartner } from '#server/core/access.ts'
import { changeAddress } from '#server/core/accounts/changeAddress.ts'
import { feature, type Writes } from '#server/core/feature.ts'
import home from '#server/home/feature.ts'
import sharedWork from '#server/interactions/work/feature.ts'
import roles from '#server/roles/feature.ts'
import search from '#server/search/feature.ts'
import spaces from '#server/spaces/feature.ts'
import tasks from '#server/tasks/feature.ts'
import taskTypes from '#server/tasks/types/feature.ts'
import workflows from '#server/workflows/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { seedPartner, seedPerson } from '#tests/people.ts'
import { askToLeavePlaces, countAccess, isJobDone, listPlaces, makeFormerPlace } from '#tests/places.ts'

declare module '#common/core/records.ts' {
  interface Records {
    Sale: { list_id: string; title: string; owner_email?: string; team_id?: string }
    Call: { sale_id: string; title: string }
    Letter: { list_id: string; title: string; to?: string[] }
  }
}

const functions = {
  levelOn: read<(input: { kind: string; id: string }) => Level | null>(),
}
const title = z.string()
const email = z.string().optional()
const market = feature(functions, f => {
  f.record('Sale', {
    fields: { list_id: z.string(), title, owner_email: email, team_id: email },
    parent: 'List',
    read: 'VIEW',
    write: 'EDIT',
    circle: ({ owner_email, team_id }) => ({
      ...(owner_email && { [principalKey('USER', owner_email)]: 'MANAGE' }),
      ...(team_id && { [principalKey('TEAM', team_id)]: 'EDIT' }),
    }),
    others: 'VIEW',
    admitsManagers: true,
    permissions: { read: 'git' },
    history: ['title'],
    search: ['title'],
    found: ({ title }) => ({ kind: 'view', title }),
  })
  f.record('Call', {
    fields: { sale_id: z.string(), title },
    parent: 'Sale',
    read: 'VIEW',
    write: 'EDIT',
    search: ['title'],
  })
  f.record('Letter', {
    fields: { list_id: z.string(), title, to: z.array(z.string()).optional() },
    parent: 'List',
    read: 'VIEW',
    write: 'EDIT',
    circle: ({ to = [] }, author) => ({
      ...Object.fromEntries(to.map(email => [principalKey('USER', email), 'VIEW'])),
      [principalKey('USER', author)]: 'MANAGE',
    }),
    others: 'NONE',
    search: ['title'],
  })
  f.function(
    'levelOn',
    { input: { kind: z.string(), id: z.string() }, access: memberOrPartner },
    async ({ kind, id }, c) => {
      for (const level of levels.toReversed()) if (await c.holds(kind as Kind, id, level)) return level
      return null
    },
  )
})
const features = [account, chat, comments, home, market, search, sharedWork, spaces, tasks, taskTypes, workspaces]
const { call, database, door, endWaits } = await openTestDoor([...features, roles, workflows])

// Ada owns the workspace. Bea, Cem and Dan are members: Dan manages sharing, and Cem has nothing to do with customers. Gil is a guest,
// and Pia belongs to a partner.
const mail = (name: string) => `${name}@example.com`
await seedPartner(database)
await seedPerson(database, 'cem')
await seedPerson(database, 'dan')
await door.change({ account: 'ada', email: mail('ada') }, async c => {
  const inside = c.systemIn('workspace')
  const sells = { permissions: ['git'] }
  for (const id of ['member-bea', 'member-gil']) await inside.update('WorkspaceMembership', id, sells)
  const member = { role_id: 'workspace-user', status: 'active' } as const
  for (const [user_id, permissions] of [
    ['cem', []],
    ['dan', ['git', 'sharing.manage']],
  ] as const)
    await inside.create('WorkspaceMembership', {
      ...member,
      user_id,
      user_email: mail(user_id),
      permissions: [...permissions],
    })
  await inside.create('List', { id: 'plans', name: 'Plans', space_id: 'studio' })
  const team = { name: 'Sellers', alias: 'sellers', member_emails: [mail('bea'), mail('gil')] }
  await inside.create('Team', { id: 'sellers', ...team } as never)
})

type Grant = readonly [type: 'USER' | 'TEAM' | 'WORKSPACE', id: string, level: Level | 'DENY']
const grant = (kind: string, id: string, [principal_type, principal_id, access_level]: Grant, by = 'ada') =>
  call(by, 'POST /entities/EntityAccess', {
    entity_type: kind,
    entity_id: id,
    principal_type,
    principal_id,
    access_level,
  })

/** How far somebody gets on a record, if they find it in all ways in which they can look for it, or in none. */
async function levelOf(person: string, kind: string, id: string): Promise<Level | undefined> {
  const search = (query: object) => call(person, `POST /entities/${kind}/filter`, { query })
  const { data: level } = await call(person, 'POST /functions/levelOn', { kind, id })
  const ways = {
    read: typeof (await call(person, `GET /entities/${kind}/${id}`)) === 'object',
    named: (await search({ id })).length === 1,
    listed: (await search({ title: id })).length === 1,
    counted: (await call(person, `POST /entities/${kind}/count`, { field: 'title', query: { title: id } }))[id] === 1,
    inside: (await call(person, `POST /entities/${kind === 'Sale' ? 'Call' : 'Comment'}/filter`, { query: {} })).some(
      (each: { sale_id?: string; task_id?: string }) => [each.sale_id, each.task_id].includes(id),
    ),
  }
  if (kind === 'Letter') ways.inside = ways.read
  expect(ways, `${person} ${kind} ${id}`).toEqual(Object.fromEntries(Object.keys(ways).map(way => [way, !!level])))
  return level ?? undefined
}

const open = { bea: 'EDIT', cem: 'EDIT', dan: 'MANAGE' } as const
const sold = { bea: 'VIEW', dan: 'MANAGE' } as const

test.for<[what: string, kind: string, fields: object, grants: Grant[], { [person: string]: Level }]>([
  ['a task goes by its list', 'Task', {}, [], open],
  ['a guest comes in by name', 'Task', {}, [['USER', mail('gil'), 'VIEW']], { ...open, gil: 'VIEW' }],
  [
    'a team takes guests along as far as their role allows',
    'Task',
    {},
    [['TEAM', 'sellers', 'EDIT']],
    { ...open, gil: 'COMMENT' },
  ],
  ['a lower level holds if it is given by name', 'Task', {}, [['USER', mail('cem'), 'VIEW']], { ...open, cem: 'VIEW' }],
  [
    'a denial wins over what is granted',
    'Task',
    {},
    [
      ['TEAM', 'sellers', 'DENY'],
      ['USER', mail('bea'), 'MANAGE'],
    ],
    { cem: 'EDIT', dan: 'MANAGE' },
  ],
  ['nobody keeps the owner out', 'Task', {}, [['WORKSPACE', 'workspace', 'DENY']], {}],
  ['a partner comes in by their team', 'Task', {}, [['TEAM', 'branch-people', 'COMMENT']], { ...open, pia: 'COMMENT' }],
  ['a private task is for whoever made it', 'Task', { is_private: true }, [], {}],
  [
    'and for whom it names',
    'Task',
    { is_private: true, member_emails: [mail('gil')] },
    [['USER', mail('bea'), 'VIEW']],
    { bea: 'VIEW', gil: 'EDIT' },
  ],

  ['customers are left to those who work with them', 'Sale', {}, [], sold],
  ['whom a field names decides', 'Sale', { owner_email: mail('bea') }, [], { ...sold, bea: 'MANAGE' }],
  ['so does a team', 'Sale', { team_id: 'sellers' }, [], { ...sold, bea: 'EDIT', gil: 'COMMENT' }],
  [
    'without the permission nobody comes in, whatever names them',
    'Sale',
    { owner_email: mail('cem') },
    [
      ['USER', mail('cem'), 'MANAGE'],
      ['TEAM', 'branch-people', 'VIEW'],
    ],
    sold,
  ],
  [
    'a letter is for nobody but its people',
    'Letter',
    { to: [mail('gil'), mail('cem')] },
    [],
    { gil: 'VIEW', cem: 'VIEW' },
  ],
])('%s', async ([what, kind, fields, grants, expected]) => {
  const id = what.replace(/\W+/g, '-')
  await door.change({ account: 'ada', email: mail('ada') }, async c => {
    const inside = c.systemIn('workspace')
    await inside.create(kind as 'Letter', { id, list_id: 'plans', title: id, ...fields })
    if (kind === 'Task') await inside.create('Comment', { task_id: id, client_request_id: id, body_rich: 'Hm' })
    if (kind === 'Sale') await inside.create('Call', { sale_id: id, title: 'Hello' })
  })
  for (const each of grants) expect(await grant(kind, id, each)).toMatchObject({ access_level: each[2] })
  const reached: Record<string, Level | undefined> = {}
  for (const person of ['ada', 'bea', 'cem', 'dan', 'gil', 'pia']) reached[person] = await levelOf(person, kind, id)
  expect(reached).toEqual({ ada: 'MANAGE', ...expected })
})

const inWorkspace = <Result>(work: (c: Writes) => Promise<Result>) =>
  door.change({ account: 'ada', email: mail('ada') }, c => work(c.systemIn('workspace')))
const seesTask = async (person: string, ...ids: string[]) => {
  const found = await call(person, 'POST /entities/Task/filter', { query: { id: ids }, sort: 'title' })
  return found.map(({ id }: { id: string }) => id)
}

test('what lies in a shared task goes by its people, comes under others, and comes back to those of today', async () => {
  await inWorkspace(async c => {
    for (const [id, parent_task_id = null] of [['party'], ['cake', 'party'], ['icing', 'cake'], ['tent']] as const)
      await c.create('Task', { id, title: id, list_id: 'plans', parent_task_id })
  })
  const before = await countAccess(database)
  const { id: guests } = await grant('Task', 'party', ['USER', mail('gil'), 'VIEW'])
  await grant('Task', 'icing', ['USER', mail('bea'), 'DENY'])
  expect(await seesTask('gil', 'party', 'cake', 'icing', 'tent')).toEqual(['cake', 'icing', 'party'])
  expect(await seesTask('bea', 'party', 'cake', 'icing', 'tent')).toEqual(['cake', 'party', 'tent'])

  await inWorkspace(c => c.update('Task', 'cake', { parent_task_id: 'tent' }))
  expect([await seesTask('gil', 'party', 'cake', 'icing'), await seesTask('bea', 'icing')]).toEqual([['party'], []])
  await inWorkspace(c => c.update('Task', 'cake', { parent_task_id: 'party' }))

  const items = () => call('ada', 'POST /entities/TrashItem/filter', { query: { original_id: 'cake' } })
  await inWorkspace(c => c.remove('Task', 'cake'))
  await call('ada', `DELETE /entities/EntityAccess/${guests}`)
  await grant('Task', 'party', ['USER', mail('pia'), 'VIEW'])
  await grant('Task', 'party', ['TEAM', 'branch-people', 'VIEW'])
  await call('ada', `POST /entities/TrashItem/${(await items())[0].id}/restore`)
  expect(await seesTask('gil', 'party', 'cake', 'icing')).toEqual([])
  expect(await seesTask('pia', 'party', 'cake', 'icing')).toEqual(['cake', 'icing', 'party'])
  expect(await seesTask('bea', 'party', 'cake', 'icing')).toEqual(['cake', 'party'])
  // Nobody else had to look at what they reach.
  expect(await countAccess(database)).toBe(before)
})

test('without the permission nobody finds customers, their history or what was deleted of them', async () => {
  await inWorkspace(async c => {
    await c.create('Sale', { id: 'roof', list_id: 'plans', title: 'Roofing', owner_email: mail('bea') })
    await c.create('Call', { id: 'ring', sale_id: 'roof', title: 'Ring about the roofing' })
  })
  await call('bea', 'PATCH /entities/Sale/roof', { title: 'New roofing' })
  const look = async (person: string) => {
    const found = await call(person, 'POST /functions/universalSearch', { scope: 'account', query: 'roofing' })
    const { rows = [] } = await call(person, 'GET /entities/Sale/roof/history')
    const deleted = await call(person, 'POST /entities/TrashItem/filter', { query: { original_id: 'roof' } })
    return [JSON.stringify(found).includes('New roofing'), rows.length, deleted.length]
  }
  expect([await look('bea'), await look('cem')]).toEqual([
    [true, 1, 0],
    [false, 0, 0],
  ])
  await call('bea', 'DELETE /entities/Sale/roof')
  expect([await look('bea'), await look('cem')]).toEqual([
    [false, 1, 1],
    [false, 0, 0],
  ])
  const [{ id }] = await call('bea', 'POST /entities/TrashItem/filter', { query: { original_id: 'roof' } })
  expect(await call('cem', `POST /entities/TrashItem/${id}/restore`)).toBe('404 NOT_FOUND')
  await call('bea', `POST /entities/TrashItem/${id}/restore`)
  expect([await look('bea'), await look('cem')]).toEqual([
    [true, 1, 0],
    [false, 0, 0],
  ])
})

test('whoever manages customers hands them on, and others do not take them', async () => {
  await inWorkspace(async c => {
    await c.create('Sale', { id: 'boat', list_id: 'plans', title: 'boat', owner_email: mail('bea') })
    await c.create('Call', { sale_id: 'boat', title: 'Ahoy' })
  })
  expect(await call('bea', 'PATCH /entities/Sale/boat', { owner_email: mail('dan') })).toMatchObject({ id: 'boat' })
  expect(await levelOf('bea', 'Sale', 'boat')).toBe('VIEW')
  expect(await call('bea', 'PATCH /entities/Sale/boat', { owner_email: mail('bea') })).toBe('403 FORBIDDEN')
})

test('tasks that once became places are none any more, and open to the same people, also when they come back', async () => {
  await inWorkspace(async c => {
    for (const [id, parent_task_id = null] of [
      ['trip'],
      ['boots', 'trip'],
      ['laces', 'boots'],
      ['map', 'trip'],
    ] as const)
      await c.create('Task', { id, title: id, list_id: 'plans', parent_task_id, is_private: id === 'boots' })
  })
  await grant('Task', 'trip', ['USER', mail('gil'), 'VIEW'])
  await grant('Task', 'boots', ['USER', mail('bea'), 'EDIT'])
  const all = ['trip', 'boots', 'laces', 'map']
  const reached = async () => Promise.all(['bea', 'cem', 'gil'].map(person => seesTask(person, ...all)))
  const known = await reached()
  expect(known).toEqual([all.toSorted(), ['map', 'trip'], ['map', 'trip']])

  const places = () => listPlaces(database, ['Task', 'TrashItem'])
  for (const isDeleted of [false, true]) {
    for (const id of ['trip', 'boots']) await makeFormerPlace(database, id)
    const before = await countAccess(database)
    await inWorkspace(c => c.create('Task', { title: 'socks', list_id: 'plans', parent_task_id: 'trip' }))
    expect(await countAccess(database)).toBe(before)
    expect(await reached()).toEqual(known)
    if (isDeleted) await inWorkspace(c => c.remove('Task', 'trip'))
    await askToLeavePlaces(database)
    await endWaits()
    await expect.poll(() => isJobDone(database, 'leaveFormerPlaces')).toBe(true)
    expect(await places()).toEqual([])
    if (isDeleted) {
      const [{ id }] = await call('ada', 'POST /entities/TrashItem/filter', { query: { original_id: 'trip' } })
      await call('ada', `POST /entities/TrashItem/${id}/restore`)
    }
    expect([await places(), await reached()]).toEqual([[], known])
  }
})

test('open tasks are counted as far as somebody reaches them', async () => {
  await inWorkspace(async c => {
    await c.create('List', { id: 'sums', name: 'Sums', space_id: 'studio' })
    for (const id of ['plain', 'secret', 'shown', 'hidden', 'named'])
      await c.create('Task', {
        id,
        title: id,
        list_id: 'sums',
        is_private: id === 'secret',
        ...(id === 'named' && { assignee_emails: [mail('gil')] }),
      })
  })
  const counts = async () => {
    const answers = ['ada', 'bea', 'cem', 'gil'].map(person =>
      call(person, 'POST /functions/getWorkOverview', { today: '2026-01-01' }),
    )
    return (await Promise.all(answers)).map(({ data }) => data.openTasks.sums ?? 0)
  }
  expect(await counts()).toEqual([5, 4, 4, 1])
  await grant('Task', 'shown', ['TEAM', 'sellers', 'VIEW'])
  await grant('Task', 'named', ['USER', mail('gil'), 'VIEW'])
  await grant('Task', 'secret', ['USER', mail('bea'), 'VIEW'])
  await grant('Task', 'hidden', ['USER', mail('cem'), 'DENY'])
  expect(await counts()).toEqual([5, 5, 3, 2])
})

test('who keeps a team does not let themselves into a task that is shared with it', async () => {
  await inWorkspace(async c => {
    await c.update('WorkspaceMembership', 'member-bea', { permissions: ['git', 'teams.manage'] })
    await c.create('Task', { id: 'wages', title: 'wages', list_id: 'plans', is_private: true })
  })
  const { data: team } = await call('ada', 'POST /functions/createTeam', { name: 'Payroll' })
  const { id } = await grant('Task', 'wages', ['TEAM', team.id, 'VIEW'])
  const join = () => call('bea', 'POST /functions/updateTeam', { team_id: team.id, members: { add: [mail('bea')] } })
  expect(await join()).toBe('403 TEAM_OPENS_MORE')
  await call('ada', `DELETE /entities/EntityAccess/${id}`)
  expect(await join()).toMatchObject({ data: { member_emails: [mail('bea')] } })
})

test('a guest gets to know those with whom they share a task, and nobody else', async () => {
  await seedPerson(database, 'hal')
  await inWorkspace(async c => {
    const membership = {
      user_id: 'hal',
      user_email: mail('hal'),
      role_id: 'workspace-guest',
      status: 'active',
    } as const
    await c.create('WorkspaceMembership', membership)
    await c.create('List', {
      id: 'few',
      name: 'Few',
      space_id: 'studio',
      is_private: true,
      member_emails: [mail('bea')],
    })
    await c.create('Task', { id: 'talk', title: 'talk', list_id: 'few' })
  })
  const known = async () =>
    (await call('hal', 'GET /entities/User')).map(({ email }: { email: string }) => email.split('@')[0]).toSorted()
  expect(await known()).toEqual(['hal'])
  await grant('Task', 'talk', ['USER', mail('hal'), 'VIEW'])
  expect(await known()).toEqual(['ada', 'bea', 'hal'])

  // Whoever is in charge of what they read has a name for them, also if nothing else around it is open to that person.
  const lies = { space_id: 'studio', is_private: true }
  await inWorkspace(async c => {
    await c.update('Task', 'talk', { assignee_emails: [mail('cem')] })
    await c.create('List', { id: 'yard', name: 'Yard', ...lies, member_emails: [mail('hal')] })
    await c.create('Task', {
      id: 'pay',
      title: 'pay',
      list_id: 'yard',
      is_private: true,
      assignee_emails: [mail('dan')],
    })
  })
  expect(await known()).toEqual(['ada', 'bea', 'cem', 'hal'])
  await inWorkspace(c => c.create('Task', { id: 'mow', title: 'mow', list_id: 'yard', assignee_emails: [mail('dan')] }))
  expect(await known()).toEqual(['ada', 'bea', 'cem', 'dan', 'hal'])
})

test('whoever gets another address goes on reaching what was shared with them', async () => {
  await inWorkspace(async c => {
    await c.create('Task', { id: 'letters', title: 'letters', list_id: 'plans', is_private: true })
    await c.create('Task', { id: 'stamps', title: 'stamps', list_id: 'plans', parent_task_id: 'letters' })
  })
  await grant('Task', 'letters', ['USER', mail('cem'), 'EDIT'])
  await door.change({ account: 'cem', email: mail('cem') }, c => changeAddress(c.queries, 'cem', mail('cem.kaya')))
  expect(await seesTask('cem', 'letters', 'stamps')).toEqual(['letters', 'stamps'])
  expect((await call('cem', 'POST /functions/levelOn', { kind: 'Task', id: 'stamps' })).data).toBe('EDIT')
})

test('what is written while somebody is let in or shut out soon has the people of its task', async () => {
  await inWorkspace(async c => {
    await c.create('Task', { id: 'rush', title: 'rush', list_id: 'plans' })
    await c.create('Task', { id: 'hurry', title: 'hurry', list_id: 'plans', parent_task_id: 'rush' })
  })
  const write = (at: number) => {
    const comment = { task_id: at % 2 ? 'rush' : 'hurry', client_request_id: `rush-${at}`, body_rich: 'Quick' }
    return inWorkspace(c => c.create('Comment', comment))
  }
  const read = async () => {
    const found = await call('gil', 'POST /entities/Comment/filter', { query: { task_id: ['rush', 'hurry'] } })
    return found.length
  }
  for (const isIn of [true, false, true, false]) {
    const before = (await call('ada', 'POST /entities/EntityAccess/filter', { query: { entity_id: 'rush' } }))[0]
    const change = isIn
      ? grant('Task', 'rush', ['USER', mail('gil'), 'VIEW'])
      : call('ada', `DELETE /entities/EntityAccess/${before.id}`)
    const written = Array.from({ length: 20 }, (_, at) => write(at + Math.random()))
    await Promise.all([change, ...written])
    const all = await call('ada', 'POST /entities/Comment/filter', { query: { task_id: ['rush', 'hurry'] } })
    await endWaits('renewCircles')
    await expect.poll(read).toBe(isIn ? all.length : 0)
  }
})
