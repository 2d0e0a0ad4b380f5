import { expect, test } from 'vitest'
import type { SharedKind } from '#common/sharing/functions.ts'
import type { Feature } from '#server/core/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'
import { seedCrowd } from '#tests/people.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const features = import.meta.glob<Feature>(
  '/server/{admin,chat,comments,documents,documents/*,fields,roles,sharing,spaces,tasks,tasks/views,workflows,workspaces}/feature.ts',
  { import: 'default', eager: true },
)
const { call, database } = await openTestDoor(Object.values(features))
// Eve keeps things to herself, and Tom closes the places around them. Both are admins.
const [eve, tom] = ['eve-0', 'tom-0']
for (const name of ['eve', 'tom']) await seedCrowd(database, 1, { name, role: 'admin' })

async function run(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input, named(crypto.randomUUID()))
  if (typeof answer === 'string') throw new Error(`${name}: ${answer}`)
  return answer.data
}
async function make(person: string, kind: string, fields: object): Promise<string> {
  const answer = await call(person, `POST /entities/${kind}`, { name: kind, ...fields })
  if (typeof answer === 'string') throw new Error(`${kind}: ${answer}`)
  return answer.id
}
const levelOf = async (person: string, kind: SharedKind, id: string) => {
  const answer = await call(person, 'POST /functions/readOwnLevel', { kind, id })
  return typeof answer === 'string' ? undefined : answer.data
}
const open = (person: string, kind: SharedKind, id: string, isOpen: boolean) =>
  run(person, 'openToWorkspace', { kind, id, isOpen })

/** Makes something in a space, or in a list of it. */
const makers: { [Each in SharedKind]?: (place: { space_id: string; list_id: string }) => Promise<string> } = {
  Folder: ({ space_id }) => make(eve, 'Folder', { space_id }),
  List: ({ space_id }) => make(eve, 'List', { space_id }),
  async Task({ list_id }) {
    const id = `task-${crypto.randomUUID()}`
    await call(eve, `POST /tasks/${id}/edits`, taskEdit({ title: 'Raise', list_id }, 'create'))
    return id
  },
  async Doc({ space_id: scope_id }) {
    const { doc } = await run(eve, 'createDoc', { scope_type: 'SPACE', scope_id, title: 'Salaries' })
    return doc.id
  },
  async Canvas({ list_id: scope_id }) {
    const board = { scope_type: 'LIST', scope_id, type: 'WHITEBOARD', title: 'Salaries', is_private: false }
    return (await run(eve, 'createCanvas', board)).canvas.id
  },
}
const kinds = Object.keys(makers) as SharedKind[]

async function makePlace(fields: object = {}) {
  const space_id = await make(tom, 'Space', fields)
  return { space_id, list_id: await make(tom, 'List', { space_id }) }
}

test.each(kinds)(
  'a private %s stays private when the space around it is made private, until it is opened',
  async kind => {
    const place = await makePlace()
    const id = await makers[kind]!(place)
    await open(eve, kind, id, false)
    expect([await levelOf(tom, kind, id), await levelOf(eve, kind, id)]).toEqual([undefined, 'MANAGE'])

    await open(tom, 'Space', place.space_id, false)
    expect([await levelOf(tom, kind, id), await levelOf(eve, kind, id)]).toEqual([undefined, 'MANAGE'])

    await open(eve, kind, id, true)
    expect(await levelOf(tom, kind, id)).toBe('MANAGE')
  },
)

test('what is private already is kept so as well, with all that lies in it', async () => {
  const place = await makePlace()
  const items = await Promise.all(kinds.map(async kind => ({ kind, id: await makers[kind]!(place) })))
  const task_id = items.find(({ kind }) => kind === 'Task')!.id
  await run(eve, 'createComment', { client_request_id: 'raise', task_id, body_rich: 'Ten percent' })
  for (const { kind, id } of items) await open(eve, kind, id, false)
  // As it was stored before.
  await database.query(
    `update record set doc = doc - 'inherit_access',
      circle = replace(circle::text, '{OTHERS,NONE},{PRIVATE', '{OTHERS,MANAGE},{PRIVATE')::text[]`,
  )
  const seen = async () => {
    const levels = await Promise.all(items.map(({ kind, id }) => levelOf(tom, kind, id)))
    const comments = await call(tom, 'POST /entities/Comment/filter', { query: { task_id } })
    return [...levels, comments].filter(each => each?.length)
  }
  await database.query("select keep_places_apart(array(select id from record where kind = 'Workspace'))")
  await open(tom, 'Space', place.space_id, false)
  expect(await seen()).toEqual([])
})

test('what is private stays so as it moves into a private place, or was left in one that was open for a while', async () => {
  const [studio, office] = [
    await makePlace(),
    await makePlace({ is_private: true, member_emails: [`${eve}@example.com`] }),
  ]
  const list = await make(eve, 'List', { ...studio, is_private: true })
  await call(eve, `PATCH /entities/List/${list}`, { space_id: office.space_id })
  const task = await makers.Task!(studio)
  await open(eve, 'Task', task, false)
  await call(eve, `POST /tasks/${task}/edits`, taskEdit({ list_id: office.list_id }))
  // In a private place a private list is there for all who are.
  const shared = await make(eve, 'List', { space_id: office.space_id, is_private: true })
  const seen = () => Promise.all([levelOf(tom, 'List', list), levelOf(tom, 'Task', task), levelOf(tom, 'List', shared)])
  expect(await seen()).toEqual([undefined, undefined, 'MANAGE'])

  await open(tom, 'Space', office.space_id, true)
  expect(await seen()).toEqual([undefined, undefined, undefined])
  await open(tom, 'Space', office.space_id, false)
  expect(await seen()).toEqual([undefined, undefined, undefined])
  expect(await levelOf(eve, 'List', shared)).toBe('MANAGE')
})

test('a private folder of the library keeps its own people, also if it inherited nothing for a while', async () => {
  const library = await run(tom, 'createLibrary', { name: 'Contracts' })
  const { id } = await run(eve, 'createLibraryFolder', { name: 'Salaries', parent_id: library.id })
  for (const inherit_access of [false, true])
    await run(eve, 'setLibraryAccess', { kind: 'DocumentFolder', id, inherit_access })
  expect(await levelOf(tom, 'DocumentFolder', id)).toBe('MANAGE')
  await open(eve, 'DocumentFolder', id, false)
  await open(tom, 'DocumentLibrary', library.id, false)
  expect([await levelOf(tom, 'DocumentFolder', id), await levelOf(eve, 'DocumentFolder', id)]).toEqual([
    undefined,
    'MANAGE',
  ])
})

test('a copy of a private list is as private', async () => {
  const { space_id } = await makePlace()
  const id = await make(eve, 'List', { space_id, is_private: true })
  await open(tom, 'Space', space_id, false)
  await run(tom, 'shareWith', {
    kind: 'Space',
    id: space_id,
    who: { type: 'USER', id: `${eve}@example.com` },
    level: 'EDIT',
  })
  const { lists } = await run(eve, 'duplicatePlace', { kind: 'List', id })
  expect([await levelOf(eve, 'List', lists[0].id), await levelOf(tom, 'List', lists[0].id)]).toEqual([
    'MANAGE',
    undefined,
  ])
})
