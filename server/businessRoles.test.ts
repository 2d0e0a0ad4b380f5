import { expect, test } from 'vitest'
import chat from '#server/chat/feature.ts'
import inbox from '#server/inbox/feature.ts'
import notifications from '#server/notifications/feature.ts'
import businessRoles from '#server/office/businessRoles/feature.ts'
import roles from '#server/roles/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const { call, door } = await openTestDoor([businessRoles, chat, inbox, notifications, roles, workspaces])
const ada = { account: 'ada', email: 'ada@example.com' }

async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}
const define = (name: string, scope_type = 'WORKSPACE') =>
  ask('ada', 'createBusinessRoleDefinition', { name, color: '#10b981', scope_type })
const bea = { scope_id: '', user_email: 'bea@example.com' }
const held = async () =>
  (await call('ada', 'GET /entities/BusinessRoleAssignment')).map((each: { role_key: string }) => each.role_key)

test('a business role has a key of its own, and goes once nobody holds it', async () => {
  expect(await define('Chief of Staff')).toMatchObject({ role_key: 'CHIEF_OF_STAFF' })
  expect(await define('Chief of staff!')).toMatchObject({ role_key: 'CHIEF_OF_STAFF_2' })
  expect(await define('خزانه‌دار')).toMatchObject({ role_key: 'KHZANH_DAR' })
  const post = { ...bea, role_key: 'CHIEF_OF_STAFF' }
  await ask('ada', 'createBusinessRole', post)
  await ask('ada', 'createBusinessRole', post)
  expect(await held()).toEqual(['CHIEF_OF_STAFF'])
  expect(await ask('ada', 'deleteBusinessRoleDefinition', post)).toBe('409 POST_HELD')
  await ask('ada', 'deleteBusinessRole', post)
  expect(await ask('ada', 'deleteBusinessRoleDefinition', post)).toEqual({})
})

test('what came with the workspace can be renamed, and stays', async () => {
  const hr = { role_key: 'HR', name: 'People team', color: '#10b981' }
  expect(await ask('ada', 'updateBusinessRoleDefinition', hr)).toMatchObject({
    name: 'People team',
    scope_type: 'WORKSPACE',
  })
  const earlier = { ...hr, base: '2026-01-01T00:00:00.000Z' }
  expect(await ask('ada', 'updateBusinessRoleDefinition', earlier)).toBe('409 STALE')
  expect(await ask('ada', 'deleteBusinessRoleDefinition', hr)).toBe('403 FORBIDDEN')
  expect(await ask('ada', 'updateBusinessRoleDefinition', { ...hr, role_key: 'SYSTEMS_PROCEDURES_HEAD' })).toBe(
    '403 FORBIDDEN',
  )
})

test('the posts of a team go with it, and come back', async () => {
  const team = await ask('ada', 'createTeam', { name: 'Field' })
  await define('Safety officer', 'TEAM')
  const post = { ...bea, role_key: 'SAFETY_OFFICER', scope_id: team.id }
  expect(await ask('ada', 'createBusinessRole', post)).toMatchObject(post)
  expect(await held()).toEqual(['SAFETY_OFFICER'])
  await ask('ada', 'deleteTeam', { team_id: team.id })
  expect(await held()).toEqual([])
  const [{ id }] = await call('ada', 'GET /entities/TrashItem')
  await call('ada', `POST /entities/TrashItem/${id}/restore`)
  expect(await held()).toEqual(['SAFETY_OFFICER'])
})

test('only the owner appoints HR, and nobody from outside holds a post', async () => {
  const hr = { ...bea, role_key: 'HR' }
  await door.change(ada, c =>
    c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', { permissions: ['roles.manage'] }),
  )
  expect(await ask('bea', 'createBusinessRole', hr)).toBe('403 FORBIDDEN')
  expect(await ask('ada', 'createBusinessRole', { ...hr, user_email: 'una@example.com' })).toBe('409 NOT_A_MEMBER')
  expect(await ask('ada', 'createBusinessRole', hr)).toMatchObject(hr)
  expect(await ask('ada', 'createBusinessRole', { ...hr, role_key: 'SYSTEMS_PROCEDURES_HEAD' })).toBe('400 WRONG_INPUT')
})

test('whoever becomes a guest or is removed holds no business role any more, and the owner hears which are vacant', async () => {
  const hr = { ...bea, role_key: 'HR' }
  const manage = (action: object) =>
    ask('ada', 'manageMembership', { workspace_id: 'workspace', membership_id: 'member-bea', ...action })
  const told = async () =>
    (await call('ada', 'GET /entities/InboxItem?type=BUSINESS_ROLES_VACANT')).map(
      ({ title }: { title: string }) => title,
    )
  const vacant = 'Bea no longer holds these business roles'
  await ask('ada', 'createBusinessRole', hr)
  await manage({ action: 'change_role', role_id: 'workspace-guest' })
  expect(await held()).toEqual([])
  await expect.poll(told).toEqual([vacant])
  // A guest may be appointed on purpose.
  await ask('ada', 'createBusinessRole', hr)
  expect(await held()).toEqual(['HR'])
  await manage({ action: 'remove' })
  expect(await held()).toEqual([])
  await expect.poll(told).toEqual([vacant, vacant])
})
