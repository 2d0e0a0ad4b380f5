import { expect, test } from 'vitest'
import { z } from 'zod'
import type { RecordOf } from '#common/core/records.ts'
import type { Hierarchy, InitialItem } from '#common/spaces/functions.ts'
import { compareHierarchyOrder } from '#common/spaces/hierarchyOrder.ts'
import { feature } from '#server/core/feature.ts'
import spaces from '#server/spaces/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'
import { seedCrowd } from '#tests/people.ts'

// What else a place has, and its copy too.
const belongings = feature({}, f => {
  const rules = { parent: 'Workspace', read: 'VIEW', write: 'EDIT' } as const
  f.record('CustomField', { ...rules, fields: { location_id: z.string() } as never })
  f.record('PriorityWorkflow', { ...rules, fields: { scope_id: z.string() } as never })
})
const { call, database } = await openTestDoor([spaces, belongings])

type Answer = { data: Hierarchy & { space: RecordOf<'Space'> } }

const createSpace = (person: string, space: object, initial_items: object[] = [], key?: string): Promise<Answer> => {
  const wish = { workspace_id: 'workspace', space, initial_items }
  return call(person, 'POST /functions/createSpaceWithInitialItems', wish, named(key))
}
const duplicate = (person: string, kind: string, id: string): Promise<Answer> =>
  call(person, 'POST /functions/duplicatePlace', { kind, id })
const find = (person: string, kind: string, query: object) => call(person, `POST /entities/${kind}/filter`, { query })

const folder = (name: string): InitialItem => ({ type: 'folder', name })
const list = (name: string): InitialItem => ({ type: 'list', name })

/** "A/B" is a list in a folder. */
const pathsOf = ({ folders, lists }: Hierarchy) =>
  [...folders.map(({ name }) => `${name}/`), ...lists].map(each =>
    typeof each === 'string' ? each : [folders.find(({ id }) => id === each.folder_id)?.name, each.name].join('/'),
  )

test.each([
  ['a list lies in the folder before it', [folder('A'), list('B'), list('C')], ['A/', 'A/B', '/C']],
  ['of two folders in the second', [folder('A'), folder('B'), list('C')], ['A/', 'B/', 'B/C']],
  ['and before a folder beside it', [list('B'), folder('A')], ['A/', '/B']],
])('a new space comes with its first items: %s', async (_, items, paths) => {
  const { data } = await createSpace('ada', { name: 'Marketing' }, items)
  expect(pathsOf(data)).toEqual(paths)
  expect(await find('bea', 'List', { space_id: data.space.id })).toHaveLength(data.lists.length)
})

test('whoever asks for the same space again, because the answer was lost, gets no second one', async () => {
  const ask = () => createSpace('ada', { id: 'once', name: 'Once' }, [folder('A'), list('B')], 'space')
  const { data } = await ask()
  expect((await ask()).data).toEqual(data)
  expect(await find('ada', 'Space', { name: 'Once' })).toHaveLength(1)
  expect(await find('ada', 'List', { space_id: 'once' })).toHaveLength(1)
})

test('a new space is there as a whole or not at all, and only for those who may create one', async () => {
  expect(await createSpace('ada', { name: 'Half' }, [folder('A'), list('   ')])).toBe('400 WRONG_INPUT')
  expect(await createSpace('bea', { name: 'Half' }, [folder('A')])).toBe('403 FORBIDDEN')
  expect(await find('ada', 'Space', { name: 'Half' })).toEqual([])
})

test('a place has a name, and keeps it', async () => {
  for (const name of ['', ' \n '])
    for (const request of ['POST /entities/Folder', 'POST /entities/List', 'PATCH /entities/Space/studio'])
      expect(await call('ada', request, { name, space_id: 'studio' })).toBe('400 WRONG_INPUT')
})

test('a place names no more people than a server can keep in mind', async () => {
  const member_emails = Array.from({ length: 5001 }, (_, at) => `made-up-${at}@example.com`)
  for (const request of ['POST /entities/Folder', 'POST /entities/List', 'PATCH /entities/Space/studio'])
    expect(await call('ada', request, { name: 'Crowd', space_id: 'studio', member_emails })).toBe('400 WRONG_INPUT')
})

test('a place that names people in no list shuts nobody out of the others', async () => {
  await call('ada', 'POST /entities/Space', { name: 'Odd', denied_member_emails: {} })
  expect(await find('bea', 'Space', { id: 'studio' })).toHaveLength(1)
})

test('a private space is its creator’s and that of those they chose, and an open one names nobody', async () => {
  const closed = await createSpace('ada', {
    name: 'Board',
    is_private: true,
    member_emails: [' ', ' GIL@example.com '],
  })
  expect(closed.data.space.member_emails).toEqual(['gil@example.com', 'ada@example.com'])
  expect(await find('bea', 'Space', { id: closed.data.space.id })).toEqual([])
  expect(await find('gil', 'Space', { id: closed.data.space.id })).toHaveLength(1)
  const open = await createSpace('ada', { name: 'Open', member_emails: ['gil@example.com'] })
  expect(open.data.space.member_emails).toEqual([])
})

test('a copy of a space has its folders and lists, and opens nothing to anybody', async () => {
  const { data } = await createSpace('ada', { name: 'Shop' }, [folder('Plans'), list('Spring'), list('Ideas')])
  const [spring, ideas] = data.lists
  const grant = { entity_type: 'List', entity_id: ideas!.id, principal_type: 'USER', access_level: 'DENY' }
  await call('ada', 'POST /entities/EntityAccess', { ...grant, principal_id: 'bea@example.com' })
  await call('ada', `PATCH /entities/List/${spring!.id}`, {
    is_private: true,
    denied_member_emails: ['bea@example.com'],
  })

  const copy = await duplicate('ada', 'Space', data.space.id)
  expect(copy.data.spaces[0]!.name).toBe('Shop Copy')
  expect(pathsOf(copy.data)).toEqual(['Plans/', 'Plans/Spring', '/Ideas'])
  expect(await find('bea', 'Folder', { space_id: copy.data.spaces[0]!.id })).toHaveLength(1)
  expect(await find('bea', 'List', { space_id: copy.data.spaces[0]!.id })).toEqual([])
  expect(await duplicate('bea', 'List', spring!.id)).toBe('404 NOT_FOUND')
  expect(await duplicate('bea', 'Folder', data.folders[0]!.id)).toBe('403 FORBIDDEN')
})

test('a copy of a space leaves out what is archived with its folder, and what lay in a hidden folder stays private', async () => {
  const { data } = await createSpace('ada', { name: 'Staff' }, [
    folder('Closures'),
    list('Bursa office'),
    folder('Board'),
    list('Minutes'),
  ])
  const [closures, board] = data.folders
  const minutes = data.lists.find(({ name }) => name === 'Minutes')!
  for (const { id } of [closures!, board!]) await call('ada', `PATCH /entities/Folder/${id}`, { is_private: true })
  await call('ada', `PATCH /entities/Folder/${closures!.id}`, { is_archived: true })
  const byAda = await duplicate('ada', 'Space', data.space.id)
  expect(pathsOf(byAda.data)).toEqual(['Board/', 'Board/Minutes'])

  // An admin reaches one list of a folder that is closed to them.
  await seedCrowd(database, 2, { name: 'tom', role: 'admin' })
  const grant = { entity_type: 'List', entity_id: minutes.id, principal_type: 'USER', access_level: 'EDIT' }
  await call('ada', 'POST /entities/EntityAccess', { ...grant, principal_id: 'tom-0@example.com' })
  const byTom = await duplicate('tom-0', 'Space', data.space.id)
  expect(pathsOf(byTom.data)).toEqual(['/Minutes'])
  const seenBy = async (person: string) => (await find(person, 'List', { space_id: byTom.data.spaces[0]!.id })).length
  expect([await seenBy('tom-0'), await seenBy('bea'), await seenBy('tom-1')]).toEqual([1, 0, 0])
})

test('whoever may only read a list changes their copy of it, and nobody else gets further there', async () => {
  const { data } = await createSpace('ada', { name: 'Harbour' }, [list('Moorings')])
  const [{ id }] = data.lists as [RecordOf<'List'>]
  await seedCrowd(database, 2, { name: 'kim', role: 'admin' })
  for (const person of ['kim-0', 'kim-1']) {
    const who = { principal_type: 'USER', principal_id: `${person}@example.com` }
    await call('ada', 'POST /entities/EntityAccess', {
      ...who,
      entity_type: 'List',
      entity_id: id,
      access_level: 'VIEW',
    })
  }
  const rename = async (person: string, list: RecordOf<'List'>) => {
    const answer = await call(person, `PATCH /entities/List/${list.id}`, { name: 'Berths' })
    return answer.name ?? answer
  }
  const copies = async () => [
    (await duplicate('kim-0', 'List', id)).data.lists[0]!,
    (await duplicate('kim-0', 'Space', data.space.id)).data.lists[0]!,
  ]
  const before = await copies()
  // The list leaves out a team of theirs, and lets them in by name.
  const { id: team } = await call('ada', 'POST /entities/Team', { name: 'Crew', member_emails: ['kim-0@example.com'] })
  const crew = { principal_type: 'TEAM', principal_id: team }
  await call('ada', 'POST /entities/ListOverride', { ...crew, list_id: id, override_type: 'DENY' })
  for (const copy of [...before, ...(await copies())])
    expect([await rename('kim-0', copy), await rename('kim-1', copy)]).toEqual(['Berths', '403 FORBIDDEN'])
  expect(await rename('kim-0', data.lists[0]!)).toBe('403 FORBIDDEN')
})

test('whoever asks for the same copy again, because the answer was lost, gets no second one', async () => {
  const { data } = await createSpace('ada', { name: 'Twin' })
  const ask = () => call('ada', 'POST /functions/duplicatePlace', { kind: 'Space', id: data.space.id }, named('twin'))
  expect(await ask()).toEqual(await ask())
  expect(await find('ada', 'Space', { name: 'Twin Copy' })).toHaveLength(1)
})

test('who may not manage lists changes nothing about them, however much they work on their tasks', async () => {
  const { data } = await createSpace('ada', { name: 'Garden' }, [folder('Beds'), list('Seeds')])
  for (const [kind, { id }] of [['Folder', data.folders[0]!] as const, ['List', data.lists[0]!] as const])
    for (const change of [{ name: 'Weeds' }, { is_archived: true }, { space_id: 'studio' }])
      expect(await call('bea', `PATCH /entities/${kind}/${id}`, change)).toBe('403 FORBIDDEN')
})

test('lists change places among themselves, and those that somebody does not see stay where they are', async () => {
  const { data } = await createSpace('ada', { name: 'Order' }, ['A', 'B', 'C', 'D'].map(list))
  const [a, b, c, d] = data.lists.map(({ id }) => id)
  await call('ada', 'POST /functions/reorderLists', { list_ids: [d, a, c] })
  const lists: RecordOf<'List'>[] = await find('bea', 'List', { space_id: data.space.id })
  expect(lists.toSorted(compareHierarchyOrder).map(({ id }) => id)).toEqual([d, b, a, c])
  expect(await call('bea', 'POST /functions/reorderSpaces', { space_ids: ['studio', data.space.id] })).toBe(
    '403 FORBIDDEN',
  )
})
