import { createHash } from 'node:crypto'
import { setTimeout } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import { refreshSignInRules } from '#server/core/accounts/signInRules.ts'
import { saveWorkspaceSignOn } from '#server/core/accounts/workspaceSignOn.ts'
import type { Feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { ageSession, ageSignIn, password, renewSessions } from '#tests/people.ts'

const features = import.meta.glob<Feature>(
  '/server/{account,admin,chat,inbox,notifications,roles,spaces,tasks,tasks/types,workspaces}/feature.ts',
  { import: 'default', eager: true },
)
const { call, database, door } = await openTestDoor(Object.values(features))
const ask = (policy: object) => call('ada', 'POST /functions/saveSecurityPolicy', policy)
const login = () => call('', 'POST /auth/login', { email: 'bea@example.com', password })
const hours = 3_600_000

test('a workspace ends the sessions of its people sooner, and of nobody else', async () => {
  await ask({ idle_timeout_minutes: 60 })
  expect(await call('bea', 'GET /auth/activity')).toMatchObject({ idleLimitMs: hours })
  for (const person of ['bea', 'una']) await ageSession(database, person, 2 * hours)
  expect(await call('bea', 'GET /auth/activity')).toBe('401 SESSION_EXPIRED')
  expect(await call('una', 'GET /workspaces')).toEqual([])

  await ask({ idle_timeout_minutes: null, session_duration_minutes: 600 })
  expect(await call('bea', 'GET /workspaces')).toHaveLength(1)
  await ageSignIn(database, 'bea', 11)
  expect(await call('bea', 'GET /workspaces')).toBe('401 SESSION_EXPIRED')
  await ask({ session_duration_minutes: null })
})

test('a session ends at all hosts of the product to which it was taken along, however late that was', async () => {
  await renewSessions(database)
  await ask({ session_duration_minutes: 600 })
  const { token } = await login()
  await ageSignIn(database, 'bea', 7)
  const codeVerifier = 'x'.repeat(43)
  const codeChallenge = createHash('sha256').update(codeVerifier).digest('base64url')
  const { handoffToken } = await call(token, 'POST /auth/handoff', { codeChallenge })
  const taken = await call('', 'POST /auth/handoff/exchange', { handoffToken, codeVerifier })
  const look = () => Promise.all([token, taken.token].map(each => call(each, 'GET /workspaces')))
  expect(await look()).toEqual([[expect.anything()], [expect.anything()]])
  await ageSignIn(database, 'bea', 4)
  expect(await look()).toEqual(['401 SESSION_EXPIRED', '401 SESSION_EXPIRED'])
  await ask({ session_duration_minutes: null })
})

test('guests are signed out of nothing sooner, as long as they are guests', async () => {
  await renewSessions(database)
  const limitOf = async (person: string) => (await call(person, 'GET /auth/activity')).idleLimitMs
  const unlimited = await limitOf('una')
  await ask({ idle_timeout_minutes: 60 })
  expect([await limitOf('bea'), await limitOf('gil')]).toEqual([hours, unlimited])
  const change = (person: string, role: string) => {
    const to = { action: 'change_role', role_id: `workspace-${role}` }
    const membership = { workspace_id: 'workspace', membership_id: `member-${person}` }
    return call('ada', 'POST /functions/manageMembership', { ...membership, ...to })
  }
  await change('gil', 'user')
  await change('bea', 'guest')
  expect([await limitOf('bea'), await limitOf('gil')]).toEqual([unlimited, hours])

  // The same where the role itself becomes one of guests, and no longer is.
  const form = { name: 'Suppliers', color: '#112233', permissions: {}, is_default: false }
  const save = async (preset: string, role_id?: string) =>
    (await call('ada', 'POST /functions/saveRole', { ...form, preset, role_id })).data.id
  const id = await save('user')
  await call('ada', 'POST /functions/manageMembership', {
    workspace_id: 'workspace',
    membership_id: 'member-gil',
    action: 'change_role',
    role_id: id,
  })
  const limits = [await limitOf('gil')]
  for (const preset of ['guest', 'user']) {
    await save(preset, id)
    limits.push(await limitOf('gil'))
  }
  expect(limits).toEqual([hours, unlimited, hours])
  await change('gil', 'guest')
  await change('bea', 'user')
  await ask({ idle_timeout_minutes: null })
})

test('codes and new passwords are asked of those who are in the workspace', async () => {
  await ask({ two_factor_policy: 'immediate', password_rotation_days: 90 })
  expect(await login()).toMatchObject({ mfaRequired: true })
  for (const person of ['bea', 'gil']) await ageSignIn(database, person, 91 * 24)
  expect(await call('bea', 'GET /workspaces')).toBe('403 ACCOUNT_RESTRICTED')
  expect(await call('bea', 'GET /auth/user')).toMatchObject({ must_change_password: true, password_expired: true })
  await call('bea', 'POST /auth/user/password', { current_password: password, new_password: 'Better-1' })
  expect(await call('bea', 'GET /workspaces')).toHaveLength(1)

  const remove = { workspace_id: 'workspace', membership_id: 'member-gil', action: 'remove' }
  expect(await call('gil', 'GET /workspaces')).toBe('403 ACCOUNT_RESTRICTED')
  await call('ada', 'POST /functions/manageMembership', remove)
  expect(await call('gil', 'GET /workspaces')).toEqual([])
})

test('where the workspace wants it, the password alone no longer lets in whom its identity provider knows', async () => {
  await ask({ two_factor_policy: 'none', password_rotation_days: null, sso_mode: 'required' })
  await call('ada', 'PATCH /workspaces/workspace/auth', { customPassword: password })
  const users = [{ email: 'eda@example.com' }]
  const made = await call('ada', 'POST /functions/createWorkspaceUsers', { workspaceId: 'workspace', users })
  await updateAccount(database, made.data.users[0].id, { must_change_password: false, email_verified: true })
  const enter = (email: string) => call('', 'POST /auth/login', { email, password })
  expect(await enter('eda@example.com')).toMatchObject({ token: expect.any(String) })

  const provider = { issuer: 'https://login.example.com', client_id: 'ririda', client_secret: 'sealed' }
  await saveWorkspaceSignOn(database, 'workspace', provider)
  expect(await enter('eda@example.com')).toBe('403 SIGN_ON_REQUIRED')
  expect(await enter('ada@example.com')).toMatchObject({ token: expect.any(String) }) // or nobody could take it back
})

test('workspaces that change their rules at the same time each count, and hold up nobody else', async () => {
  await renewSessions(database)
  await ask({ idle_timeout_minutes: null })
  const { id } = await call('bea', 'POST /workspaces', { name: 'Garden' })
  const { own } = await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
    const inside = c.systemIn('workspace')
    const [security] = await inside.list('WorkspaceSecurity')
    await inside.update('WorkspaceSecurity', security!.id, { idle_timeout_minutes: 60 })
    await refreshSignInRules(c.queries, 'workspace')
    const others = await Promise.race([call('una', 'POST /workspaces', { name: 'Attic' }), setTimeout(5000, 'waits')])
    expect(others).toMatchObject({ name: 'Attic' })
    const policy = { session_duration_minutes: 600 }
    const own = call('bea', 'POST /functions/saveSecurityPolicy', policy, { 'x-workspace-id': id })
    await Promise.race([own, setTimeout(300)])
    return { own }
  })
  await own
  expect(await call('bea', 'GET /auth/activity')).toMatchObject({ idleLimitMs: hours })
  await ageSignIn(database, 'bea', 11)
  expect(await call('bea', 'GET /workspaces')).toBe('401 SESSION_EXPIRED')
})
