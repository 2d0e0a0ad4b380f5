import { expect, test } from 'vitest'
import roles from '#server/roles/feature.ts'
import spaces from '#server/spaces/feature.ts'
import workflows from '#server/workflows/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const { call, door } = await openTestDoor([roles, spaces, workflows, workspaces])
const ada = { account: 'ada', email: 'ada@example.com' }

async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}
const designer = { name: 'Designer', color: '#a855f7', preset: 'custom', permissions: {}, is_default: false }
const giveBea = (role_id: string) =>
  door.change(ada, c => c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', { role_id }))

test('what a role allows holds from the next call of its people', async () => {
  const addTag = (id: string) =>
    ask('bea', 'saveTag', { scope_type: 'space', scope_id: 'studio', tag: { id, name: id, color: null } })
  const { permissions, record_revision: base } = await call('ada', 'GET /entities/Role/workspace-user')
  const held = Object.fromEntries(permissions.map((key: string) => [key, true]))
  const save = (isAllowed: boolean, revision: string) =>
    ask('ada', 'saveRolePermissions', {
      roles: [{ role_id: 'workspace-user', base: revision, permissions: { ...held, 'tags.manage': isAllowed } }],
    })
  expect(await addTag('one')).toMatchObject({ spaces: [{ id: 'studio' }] })
  const saved = await save(false, base)
  expect(await addTag('two')).toBe('403 FORBIDDEN')
  expect(await save(true, base)).toBe('409 STALE')
  await save(true, saved.roles[0].record_revision)
  expect(await addTag('two')).toMatchObject({ spaces: [{ id: 'studio' }] })
})

test('names are there once, and so is the default', async () => {
  const role = await ask('ada', 'saveRole', designer)
  expect(role).toMatchObject({ name: 'Designer', workspace_id: 'workspace' })
  expect(await ask('ada', 'saveRole', { ...designer, name: ' designer ' })).toBe('409 ROLE_EXISTS')
  const change = { ...designer, role_id: role.id, base: role.record_revision, is_default: true }
  expect(await ask('ada', 'saveRole', change)).toMatchObject({ is_default: true })
  const defaults = (await call('ada', 'GET /entities/Role')).filter((each: { is_default: boolean }) => each.is_default)
  expect(defaults).toHaveLength(1)
  expect(await ask('ada', 'deleteRole', { role_id: role.id })).toBe('400 WRONG_INPUT')
  expect(await ask('ada', 'deleteRole', { role_id: 'workspace-guest' })).toBe('400 WRONG_INPUT')
})

test('whoever had a deleted role gets the default one, and a guest stays a guest', async () => {
  const { id: role_id } = await ask('ada', 'saveRole', { ...designer, name: 'Tester' })
  await giveBea(role_id)
  expect(await ask('ada', 'deleteRole', { role_id })).toEqual({ moved: 1 })
  const [{ id }] = (await call('ada', 'GET /entities/Role')).filter((each: { is_default: boolean }) => each.is_default)
  const roleOfBea = async () => (await call('ada', 'GET /entities/WorkspaceMembership/member-bea')).role_id
  expect(await roleOfBea()).toBe(id)
  const visitor = await ask('ada', 'saveRole', { ...designer, name: 'Visitor', preset: 'guest' })
  await giveBea(visitor.id)
  await ask('ada', 'deleteRole', { role_id: visitor.id })
  expect(await roleOfBea()).toBe('workspace-guest')
})

test('what somebody was given beside their role comes back after a time with email alone, but not after one as a guest', async () => {
  const bea = { workspace_id: 'workspace', membership_id: 'member-bea' }
  const change = async (name: string, input: object) =>
    expect(await ask('ada', name, { ...bea, ...input })).toHaveProperty('membership')
  const setRole = (role_id: string) => change('manageMembership', { action: 'change_role', role_id })
  const give = () =>
    change('updateMembershipPermissions', { permissions: ['crm.access', 'members.invite', 'tasks.view_all'] })
  const given = async () => (await call('ada', 'GET /entities/WorkspaceMembership/member-bea')).permissions
  await setRole('workspace-user')
  await give()
  const limit = (expected_access_mode: string, access_mode: string) =>
    change('setMembershipAccess', { expected_access_mode, access_mode })
  await limit('FULL', 'EMAIL_ONLY')
  await limit('EMAIL_ONLY', 'FULL')
  expect(await given()).toHaveLength(3)
  await setRole('workspace-guest')
  await setRole('workspace-user')
  expect(await given()).toEqual(['tasks.view_all'])

  // The same if their role becomes one for guests.
  const crew = await ask('ada', 'saveRole', { ...designer, name: 'Crew' })
  await setRole(crew.id)
  await give()
  const { id: role_id, record_revision: base } = crew
  await ask('ada', 'saveRole', { ...designer, name: 'Crew', role_id, base, preset: 'guest' })
  expect(await given()).toEqual(['tasks.view_all'])
})

test('whoever had email alone before they were a guest has it alone again, also if their role is one of guests no more', async () => {
  const bea = { workspace_id: 'workspace', membership_id: 'member-bea' }
  const setRole = (role_id: string) => ask('ada', 'manageMembership', { ...bea, action: 'change_role', role_id })
  const limit = (expected_access_mode: string, access_mode: string) =>
    ask('ada', 'setMembershipAccess', { ...bea, expected_access_mode, access_mode })
  const modeOfBea = async () => (await call('ada', 'GET /entities/WorkspaceMembership/member-bea')).access_mode
  const supplier = { ...designer, name: 'Supplier', preset: 'guest' }
  const { id: role_id, record_revision: base } = await ask('ada', 'saveRole', supplier)
  await setRole('workspace-user')
  await limit('FULL', 'EMAIL_ONLY')
  for (const role of ['workspace-guest', 'workspace-intern', role_id]) {
    await setRole(role)
    expect(await modeOfBea()).toBe('FULL')
  }
  await ask('ada', 'saveRole', { ...supplier, role_id, base, preset: 'user' })
  expect(await modeOfBea()).toBe('EMAIL_ONLY')
  await limit('EMAIL_ONLY', 'FULL')
  await setRole('workspace-guest')
  await setRole('workspace-user')
  expect(await modeOfBea()).toBe('FULL')
})

test('who may make roles makes none that allows more than they may do, and leaves those above them', async () => {
  const permissions = { custom_roles: true, 'tags.manage': true }
  const lead = await ask('ada', 'saveRole', { ...designer, name: 'Lead', permissions })
  const boss = await ask('ada', 'saveRole', { ...designer, name: 'Boss', permissions: { 'members.manage': true } })
  await giveBea(lead.id)
  const make = (name: string, rest: object) => ask('bea', 'saveRole', { ...designer, name, ...rest })
  expect(await make('Tagger', { permissions: { 'tags.manage': true } })).toMatchObject({ name: 'Tagger' })
  expect(await make('Inviter', { permissions: { 'members.invite': true } })).toBe('403 FORBIDDEN')
  expect(await make('King', { preset: 'admin' })).toBe('403 FORBIDDEN')
  expect(await make('King', { permissions: { '*': true } })).toBe('403 FORBIDDEN')
  expect(await make('Boss', { role_id: boss.id })).toBe('403 FORBIDDEN')
  expect(await ask('bea', 'deleteRole', { role_id: boss.id })).toBe('403 FORBIDDEN')
  expect(await make('User', { role_id: 'workspace-user', preset: 'user' })).toBe('403 FORBIDDEN')
})
