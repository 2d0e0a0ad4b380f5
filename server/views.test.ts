import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { changeAddress } from '#server/core/accounts/changeAddress.ts'
import roles from '#server/roles/feature.ts'
import sharing from '#server/sharing/feature.ts'
import spaces from '#server/spaces/feature.ts'
import tasks from '#server/tasks/feature.ts'
import views from '#server/tasks/views/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { seedCrowd } from '#tests/people.ts'

const { call, database, door } = await openTestDoor([roles, sharing, spaces, tasks, views, workspaces])
const list = await call('ada', 'POST /entities/List', { name: 'Shop', space_id: 'studio' })

async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data?.view ?? answer.data ?? answer
}
const save = (person: string, name: string, is_private: boolean, scope_id: string = list.id) =>
  ask(person, 'createView', {
    workspace_id: 'workspace',
    scope_type: 'LIST',
    scope_id,
    type: 'LIST',
    name,
    is_private,
    config_json: { source_scope: `list:${scope_id}`, preferences: { groupBy: 'none' } },
  })
const seenBy = async (person: string) =>
  (await call(person, `GET /entities/View`)).map(({ name }: { name: string }) => name)

test('an arrangement is its creator’s alone until others are invited', async () => {
  const view = await save('bea', 'Mine', true)
  const other = await call('ada', 'POST /workspaces/workspace/invites', { role_id: 'workspace-user' })
  await call('una', `POST /workspace-invites/${other.token}/accept`, {})
  expect([await seenBy('bea'), await seenBy('una'), await seenBy('gil')]).toEqual([['Mine'], [], []])
  const item = { kind: 'View', id: view.id }
  expect(await ask('una', 'shareWith', { ...item, who: { type: 'USER', id: 'una@example.com' }, level: 'VIEW' })).toBe(
    '404 NOT_FOUND',
  )
  await ask('bea', 'shareWith', { ...item, who: { type: 'USER', id: 'una@example.com' }, level: 'VIEW' })
  expect(await seenBy('una')).toEqual(['Mine'])
  expect(await ask('una', 'updateView', { view_id: view.id, name: 'Ours' })).toBe('403 FORBIDDEN')
  await ask('bea', 'deleteView', { view_id: view.id })
  expect(await seenBy('una')).toEqual([])
})

test('in a private list too, a private arrangement is its creator’s alone', async () => {
  await seedCrowd(database, 1, { name: 'tom' })
  const people = { is_private: true, member_emails: ['bea@example.com', 'tom-0@example.com'] }
  const { id: scope_id } = await call('ada', 'POST /entities/List', { name: 'Safe', space_id: 'studio', ...people })
  const { id: view_id } = await save('bea', 'Hers', true, scope_id)
  const seen = async () => [await seenBy('bea'), await seenBy('tom-0')].map(names => names.includes('Hers'))
  expect(await seen()).toEqual([true, false])
  await ask('bea', 'updateView', { view_id, is_private: false })
  expect(await seen()).toEqual([true, true])
  await ask('bea', 'updateView', { view_id, is_private: true })
  expect(await seen()).toEqual([true, false])
})

test('colleagues improve an open arrangement, unless its creator keeps it', async () => {
  const { id: view_id } = await save('bea', 'All', false)
  expect(await ask('ada', 'updateView', { view_id, name: 'Everything' })).toMatchObject({ name: 'Everything' })
  const filters = [{ field: 'priority', op: 'IN', value: 'high' }]
  const edited = { name: 'Everything', is_private: false, config_json: { filters } }
  expect(await ask('ada', 'updateView', { view_id, ...edited })).toMatchObject(edited)
  for (const change of [{ is_private: true }, { is_protected: true }])
    expect(await ask('ada', 'updateView', { view_id, ...change })).toBe('403 FORBIDDEN')
  await ask('bea', 'updateView', { view_id, is_protected: true })
  expect(await ask('ada', 'updateView', { view_id, name: 'Mine now' })).toBe('403 FORBIDDEN')
  expect(await ask('una', 'deleteView', { view_id })).toBe('403 FORBIDDEN')
  expect(await save('gil', 'Guests', false)).toBe('403 FORBIDDEN')
})

test('only who changes the arrangement itself takes that of others back', async () => {
  const { id: view_id, created_date, config_json } = await save('bea', 'Plan', false)
  const arranged = async (change: object) => (await ask('bea', 'updateView', { view_id, ...change })).arranged_at
  expect(await arranged({ name: 'Plans' })).toBe(created_date)
  const filters = [{ field: 'priority', op: 'IN', value: 'high' }]
  expect(await arranged({ is_protected: true, config_json: { ...config_json, filters } })).toBe(created_date)
  const preferences = { groupBy: 'none', visibleFields: ['name', 'due'] }
  expect((await arranged({ config_json: { ...config_json, preferences } })) > created_date).toBe(true)
})

test('a view for several people keeps one who gets another address, also if they stood in one text', async () => {
  const { id: view_id } = await save('ada', 'Of both', false)
  const filter = { field: 'assignee_emails', op: 'IN' }
  const filters = [
    { ...filter, value: 'bea@example.com, ada@example.com' },
    { ...filter, value: 'ada@example.com' },
  ]
  await ask('ada', 'updateView', { view_id, config_json: { filters } })
  await database.query(readFileSync('server/core/migrations/2026-12-31-1805-filters-of-views.sql', 'utf8'))
  await door.change({ account: 'bea', email: 'bea@example.com' }, c => changeAddress(c.queries, 'bea', 'bea@x.io'))
  const { config_json } = await call('ada', `GET /entities/View/${view_id}`)
  expect(config_json.filters).toEqual([{ ...filter, value: ['bea@x.io', 'ada@example.com'] }, filters[1]])
})
