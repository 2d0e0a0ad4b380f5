import { io } from 'socket.io-client'
import { expect, onTestFinished, test } from 'vitest'
import account from '#server/account/feature.ts'
import chat from '#server/chat/feature.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import fields from '#server/fields/feature.ts'
import interactions from '#server/interactions/feature.ts'
import people from '#server/people/feature.ts'
import roles from '#server/roles/feature.ts'
import search from '#server/search/feature.ts'
import spaces from '#server/spaces/feature.ts'
import tasks from '#server/tasks/feature.ts'
import workflows from '#server/workflows/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { seedCrowd } from '#tests/people.ts'

const { call, database, door } = await openTestDoor([
  account,
  chat,
  fields,
  interactions,
  people,
  roles,
  search,
  spaces,
  tasks,
  workflows,
  workspaces,
])
const asSystem = { account: 'ada', email: 'ada@example.com' }

async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}

test('the directory tells who belongs to a workspace, and who has left only on request', async () => {
  await door.change(asSystem, async c => {
    await c.systemIn('workspace').update('WorkspaceMembership', 'member-gil', { status: 'deactivated' })
    await c.systemIn('workspace').create('Team', { name: 'Makers', member_emails: ['bea@example.com'] })
  })
  const read = (person: string, input = {}) =>
    ask(person, 'getMemberDirectory', { workspace_id: 'workspace', ...input })
  const emails = (rows: { email: string }[]) => rows.map(({ email }) => email).toSorted()
  const directory = await read('bea')
  expect(emails(directory.members)).toEqual(['ada@example.com', 'bea@example.com'])
  expect(directory.members).toContainEqual({
    id: 'ada',
    email: 'ada@example.com',
    full_name: 'Ada',
    avatar_url: '',
    role_id: 'workspace-admin',
    status: 'active',
    is_active_workspace_member: true,
    is_intern: false,
    has_logged_in: true,
  })
  expect(directory.teams).toMatchObject([{ name: 'Makers', member_emails: ['bea@example.com'] }])
  expect(directory.roles).toContainEqual(expect.objectContaining({ id: 'workspace-admin', name: 'Admin' }))
  expect(directory.memberships).toHaveLength(2)

  const all = await read('bea', { include_inactive: true })
  expect(all.members).toContainEqual(expect.objectContaining({ id: 'gil', status: 'deactivated' }))
  expect(await read('una')).toBe('403 FORBIDDEN')
})

test('whoever has a role for nothing but what is shared counts as an intern there', async () => {
  const role = { name: 'Helper', color: '#a855f7', preset: 'custom', permissions: { 'intern.restricted': true } }
  const { id: role_id } = await ask('ada', 'saveRole', { ...role, is_default: false })
  const give = (role_id: string) =>
    ask('ada', 'manageMembership', {
      workspace_id: 'workspace',
      membership_id: 'member-bea',
      action: 'change_role',
      role_id,
    })
  await give(role_id)
  const { members } = await ask('ada', 'getMemberDirectory', { workspace_id: 'workspace' })
  expect(members).toContainEqual(expect.objectContaining({ id: 'bea', is_intern: true }))
  await give('workspace-user')
})

test('a guest knows whom they work with, and nobody else', async () => {
  await door.change(asSystem, async c => {
    const inside = c.systemIn('workspace')
    await inside.update('WorkspaceMembership', 'member-gil', { status: 'active' })
    const { id: entity_id } = await inside.create('Space', { name: 'Site', is_private: true })
    const grant = { entity_type: 'Space', entity_id, access_level: 'EDIT', principal_type: 'USER' } as const
    await inside.create('EntityAccess', { ...grant, principal_id: 'gil@example.com' })
  })
  const whom = async () => {
    const { members } = await ask('gil', 'getMemberDirectory', { workspace_id: 'workspace' })
    const users = await call('gil', 'GET /entities/User')
    const { results } = await ask('gil', 'universalSearch', { scope: 'account', query: 'example' })
    return [members, users, results].map(people => people.map(({ email }: { email: string }) => email).toSorted())
  }
  const known = ['ada@example.com', 'gil@example.com']
  expect(await whom()).toEqual([known, known, known])
  const all = ['ada@example.com', 'bea@example.com', 'gil@example.com']
  const asBea = { account: 'bea', email: 'bea@example.com' }
  const assign = (assignee_emails: string[]) =>
    door.change(asBea, async c => {
      const inside = c.systemIn('workspace')
      const [task] = await inside.list('Task')
      if (task) return inside.update('Task', task.id, { assignee_emails })
      const { id: space_id } = await inside.create('Space', { name: 'Attic', is_private: true })
      const { id: list_id } = await inside.create('List', { name: 'Boxes', space_id })
      return inside.create('Task', { title: 'Carry', list_id, assignee_emails })
    })
  await assign(['gil@example.com'])
  expect(await whom()).toEqual([all, all, all])
  await assign([])
  expect(await whom()).toEqual([known, known, known])
  await door.change(asBea, c =>
    c
      .systemIn('')
      .create('ChatChannel', { type: 'DM', member_emails: ['bea@example.com', 'gil@example.com'] } as never),
  )
  expect(await whom()).toEqual([all, all, all])
})

test('people are online while a browser of theirs is connected, for their colleagues alone', async () => {
  await door.listen()
  const { port } = door.server.address() as { port: number }
  const connect = (token = 'ada') => io(`http://localhost:${port}`, { auth: { token }, forceNew: true })
  const userIds = 'Ada@example.com,bea@example.com,una@example.com'
  const presence = (person: string, workspaceId = 'workspace', more = '') =>
    ask(person, 'getUserPresence', { workspaceId, userIds: userIds + more })
  expect(await presence('bea')).toEqual({ presence: {} })

  const tabs = [connect(), connect()]
  onTestFinished(() => tabs.forEach(tab => tab.disconnect()))
  const here = { presence: { 'ada@example.com': { isOnline: true, lastSeenAt: expect.stringMatching(/^2.*Z$/) } } }
  await expect.poll(() => presence('bea')).toEqual(here)
  await expect.poll(() => tabs.every(({ connected }) => connected)).toBe(true)
  tabs[0]!.disconnect()
  tabs[0]!.connect()
  await expect.poll(() => tabs[0]!.connected).toBe(true)
  expect(await presence('bea')).toEqual(here)
  expect(await presence('una')).toBe('403 FORBIDDEN')

  await seedCrowd(database, 1)
  tabs.push(connect('person-0'))
  const sees = async (person: string) =>
    Object.keys((await presence(person, 'workspace', ',person-0@example.com')).presence).toSorted()
  await expect.poll(() => sees('bea')).toEqual(['ada@example.com', 'person-0@example.com'])
  expect(await sees('gil')).toEqual(['ada@example.com']) // a guest, who works with Ada
  const crowd = Array.from({ length: 501 }, (_, at) => `person-${at}@example.com`).join()
  expect(await ask('bea', 'getUserPresence', { workspaceId: 'workspace', userIds: crowd })).toBe('400 WRONG_INPUT')

  for (const tab of tabs) tab.disconnect()
  await expect.poll(async () => (await presence('bea')).presence['ada@example.com'].isOnline).toBe(false)
})

test('everybody has an @ID of their own, which nobody else can take', async () => {
  const profile = async (person: string, handle?: string) => {
    const answer = await ask(person, 'messengerProfile', { handle })
    return answer.profile?.handle ?? answer
  }
  expect(await profile('ada')).toBe('ada')
  expect(await profile('bea', ' @Bea.Works ')).toBe('bea.works')
  expect(await profile('una', 'ADA')).toBe('409 HANDLE_TAKEN')
  expect(await profile('una', '@1st')).toBe('400 WRONG_HANDLE')
  expect(await profile('una')).toBe('una')
  expect(await profile('ada', 'ada.l')).toBe('ada.l')
  expect(await profile('una', 'ada')).toBe('ada') // it is free again
  expect(await profile('ada')).toBe('ada.l')
})

test('colleagues read what somebody says of themselves, and strangers nothing', async () => {
  await call('ada', 'POST /auth/user/update', {
    title: 'Captain',
    phone: '12',
    bio: 'On the water',
    role: 'SUPER_ADMIN',
  })
  const read = (person: string) => call(person, 'POST /entities/User/filter', { query: { email: 'ada@example.com' } })
  expect(await read('bea')).toMatchObject([{ full_name: 'Ada', title: 'Captain', phone: '12', bio: 'On the water' }])
  expect(JSON.stringify(await read('bea'))).not.toMatch(/SUPER_ADMIN|theme|workspace_id":null/)
  expect(await read('una')).toBe('403 FORBIDDEN')
})

test('colleagues know how late it is for somebody who has never chosen a time zone', async () => {
  const zone = async () => {
    const [bea] = await call('ada', 'POST /entities/User/filter', { query: { email: 'bea@example.com' } })
    return bea.timezone
  }
  const setStatus = (status: 'active' | 'deactivated') =>
    door.change(asSystem, c => c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', { status }))
  await call('bea', 'POST /auth/user/preferences', { device_timezone: 'Asia/Tehran' })
  expect(await zone()).toBe('Asia/Tehran')
  await setStatus('deactivated')
  expect(await zone()).toBe('')
  await setStatus('active')
  await call('bea', 'POST /auth/user/update', { timezone: 'Europe/Berlin' })
  expect(await zone()).toBe('Europe/Berlin')
})

test('of two admins who remove each other at the same moment, one stays', async () => {
  const setRoles = (bea: string, gil: string) =>
    door.change(asSystem, async c => {
      for (const [id, role] of Object.entries({ bea, gil }))
        await c.systemIn('workspace').update('WorkspaceMembership', `member-${id}`, {
          role_id: `workspace-${role}`,
          status: 'active',
        })
    })
  await setRoles('admin', 'admin')
  const remove = (person: string, membership: string) =>
    ask(person, 'manageMembership', { workspace_id: 'workspace', membership_id: membership, action: 'remove' })
  // Both are let in, and wait for somebody else who is about to change the members.
  let both!: Promise<unknown[]>
  await database.transaction(async queries => {
    await waitForTurn(queries, 'members of workspace')
    both = Promise.all([remove('bea', 'member-gil'), remove('gil', 'member-bea')])
    const waiting = () => database.query(`select from pg_locks where locktype = 'advisory' and not granted`)
    await expect.poll(waiting).toHaveLength(2)
  })
  expect((await both).filter(answer => answer === '403 FORBIDDEN')).toHaveLength(1)
  await setRoles('user', 'guest')
})

test('the owner alone gives roles and the workspace away, and nobody removes the owner', async () => {
  await door.change(asSystem, c =>
    c.systemIn('workspace').update('WorkspaceMembership', 'member-gil', { status: 'active' }),
  )
  const manage = (person: string, action: string, member: string, role_id?: string) =>
    ask(person, 'manageMembership', { workspace_id: 'workspace', membership_id: `member-${member}`, action, role_id })
  const transfer = (person: string, name: string) =>
    call(person, 'POST /workspaces/workspace/transfer-ownership', { email: `${name}@example.com` })
  expect(await manage('bea', 'remove', 'gil')).toBe('403 FORBIDDEN')
  expect(await manage('ada', 'change_role', 'ada', 'workspace-user')).toBe('403 OWNER_STAYS')
  expect(await manage('ada', 'change_role', 'bea', 'elsewhere')).toBe('404 NOT_FOUND')
  expect(await manage('ada', 'change_role', 'bea', 'workspace-admin')).toMatchObject({
    membership: { role_id: 'workspace-admin' },
  })
  expect(await manage('bea', 'change_role', 'gil', 'workspace-admin')).toBe('403 FORBIDDEN')
  expect(await manage('bea', 'remove', 'ada')).toBe('403 OWNER_STAYS')

  // Whoever manages people takes nothing from those who may do more.
  await manage('ada', 'change_role', 'gil', 'workspace-user')
  await ask('ada', 'updateMembershipPermissions', {
    workspace_id: 'workspace',
    membership_id: 'member-gil',
    permissions: ['members.manage'],
  })
  expect(await manage('gil', 'remove', 'bea')).toBe('403 FORBIDDEN')
  expect(await call('gil', 'POST /workspaces/workspace/members/member-bea/reset-password')).toBe('403 FORBIDDEN')
  await manage('ada', 'change_role', 'gil', 'workspace-guest')

  const grant = (person: string, name: string) => {
    const input = { workspace_id: 'workspace', membership_id: `member-${name}`, permissions: ['manage_tags', 'git'] }
    return ask(person, 'updateMembershipPermissions', input)
  }
  expect(await grant('bea', 'bea')).toBe('403 FORBIDDEN')
  expect(await grant('ada', 'gil')).toMatchObject({ membership: { permissions: ['git', 'tags.manage'] } })

  const limit = (person: string, expected_access_mode: string) =>
    ask(person, 'setMembershipAccess', {
      workspace_id: 'workspace',
      membership_id: 'member-bea',
      access_mode: expected_access_mode === 'FULL' ? 'EMAIL_ONLY' : 'FULL',
      expected_access_mode,
    })
  expect(await limit('bea', 'FULL')).toBe('403 FORBIDDEN')
  expect(await limit('ada', 'FULL')).toMatchObject({ membership: { access_mode: 'EMAIL_ONLY' } })
  expect(await manage('bea', 'remove', 'gil')).toBe('403 FORBIDDEN')
  expect(await limit('ada', 'FULL')).toBe('409 STALE')
  // A guest has no email, and reaches what is shared with them.
  expect(await manage('ada', 'change_role', 'bea', 'workspace-guest')).toMatchObject({
    membership: { access_mode: 'FULL' },
  })
  // Nobody gets more by having been a guest.
  expect(await manage('ada', 'change_role', 'bea', 'workspace-user')).toMatchObject({
    membership: { access_mode: 'EMAIL_ONLY' },
  })
  await limit('ada', 'EMAIL_ONLY')

  expect(await transfer('bea', 'bea')).toBe('403 FORBIDDEN')
  expect(await transfer('ada', 'gil')).toBe('409 NOT_A_MEMBER')
  expect(await transfer('ada', 'una')).toBe('409 NOT_A_MEMBER')
  expect(await transfer('ada', 'bea')).toMatchObject({ owner_email: 'bea@example.com' })
  expect(await transfer('ada', 'ada')).toBe('403 FORBIDDEN')
  expect(await manage('bea', 'remove', 'ada')).toMatchObject({ membership: { status: 'deactivated' } })
  expect(await call('ada', 'GET /entities/Role')).toBe('403 FORBIDDEN')
})
