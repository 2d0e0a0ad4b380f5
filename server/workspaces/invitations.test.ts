import { expect, onTestFinished, test } from 'vitest'
import { openInviteLinks } from '#common/people/peopleRows.ts'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import { changeAddress } from '#server/core/accounts/changeAddress.ts'
import { leaveWorkspaces } from '#server/core/accounts/eraseAccount.ts'
import type { Changing, Feature } from '#server/core/feature.ts'
import { mailPatience } from '#server/core/outside/mail.ts'
import { openTestDoor } from '#tests/door.ts'
import { readMail } from '#tests/mails.ts'
import { startMailServer } from '#tests/mailServer.ts'
import { seedPerson } from '#tests/people.ts'

const features = import.meta.glob<Feature>(
  '/server/{account,admin,chat,inbox,interactions,notifications,roles,sharing,spaces,tasks,tasks/types,workspaces}/feature.ts',
  {
    import: 'default',
    eager: true,
  },
)
const { call, database, door, folder, endWaits, findStarted } = await openTestDoor(Object.values(features))
await door.ready() // from then on jobs are done

/** Whether somebody's inbox still asks them to come by this invitation. */
async function isAskedTo(person: string, group_key: string) {
  const query = { group_key, awaits_decision: true }
  return (await call(person, 'POST /entities/InboxItem/filter', { query }, { 'x-workspace-id': '' })).length > 0
}

test('whoever has an account finds an invitation in their inbox, and nobody else can take it', async () => {
  await updateAccount(database, 'una', { email_verified: true })
  const { id: workspaceId } = await call('bea', 'POST /workspaces', { name: 'Attic' })
  const invitation = { email: 'una@example.com', role_id: `${workspaceId}-user` }
  await call('bea', `POST /workspaces/${workspaceId}/invites`, invitation, { 'x-workspace-id': workspaceId })
  const told = async () => (await call('una', 'GET /entities/InboxItem', undefined, { 'x-workspace-id': '' }))[0]
  await expect.poll(told).toMatchObject({ message: 'Bea has invited you to the workspace Attic.' })

  const input = { workspaceId, inviteId: (await told()).group_key }
  const accept = (person: string) => call(person, 'POST /functions/acceptWorkspaceInvite', input)
  expect(await accept('ada')).toBe('404 LINK_EXPIRED')
  expect(await accept('una')).toMatchObject({ data: { workspace: { name: 'Attic' } } })
  await expect.poll(told).toMatchObject({ status: 'READ', metadata: { invitation_status: 'accepted' } })
})

test('nobody waits for a mail server that says nothing, and the invitation goes once more', async () => {
  const { SMTP_URL } = await startMailServer({ MAIL: '250-one moment' })
  const { call, findStarted } = await openTestDoor(Object.values(features), { SMTP_URL })
  const { ms } = mailPatience
  onTestFinished(() => void (mailPatience.ms = ms))
  mailPatience.ms = 600
  const { invite, delivery } = await call('ada', 'POST /workspaces/workspace/invites', { email: 'dora@example.com' })
  expect(delivery).toEqual({ status: 'waiting' })
  await expect.poll(() => findStarted('sendInvitation')).toEqual([{ workspace: 'workspace', invite: invite.id }])
})

test('whoever was removed comes back by none of their own invitations, and the others are not forgotten', async () => {
  await updateAccount(database, 'una', { email_verified: true })
  const invite = (person: string, invitation: object) =>
    call(person, 'POST /workspaces/workspace/invites', invitation).then(({ token, invite }) => token ?? invite.id)
  const asAda = { account: 'ada', email: 'ada@example.com' }
  await door.change(asAda, c =>
    c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', { permissions: ['members.manage'] }),
  )
  const [link, inviteId] = [await invite('bea', {}), await invite('bea', { email: 'una@example.com' })]
  const isAsked = () => isAskedTo('una', inviteId)
  await expect.poll(isAsked).toBe(true)
  const removal = { workspace_id: 'workspace', membership_id: 'member-bea', action: 'remove' }
  await call('ada', 'POST /functions/manageMembership', removal)

  const accept = () => call('una', 'POST /functions/acceptWorkspaceInvite', { workspaceId: 'workspace', inviteId })
  expect(await call('', `GET /workspace-invites/${link}`)).toBe('404 LINK_EXPIRED')
  expect(await call('una', `POST /workspace-invites/${link}/accept`)).toBe('404 LINK_EXPIRED')
  expect(await accept()).toBe('404 LINK_EXPIRED')
  await expect
    .poll(() => call('ada', 'GET /entities/InboxItem'))
    .toMatchObject([{ title: 'Invitations by Bea have ended', message: expect.stringContaining('una@example.com') }])
  await expect.poll(isAsked).toBe(false)

  // Whoever shares something with the person invites them anew.
  const { id } = await call('ada', 'POST /entities/List', { name: 'Plans', space_id: 'studio' })
  const who = { type: 'USER', id: 'una@example.com' }
  await call('ada', 'POST /functions/shareWith', { kind: 'List', id, who, level: 'VIEW' })
  expect(await accept()).toMatchObject({ data: { workspace: { name: 'Example' } } })
  expect(await call('una', `GET /entities/List/${id}`)).toMatchObject({ name: 'Plans' })
})

test('nobody is asked to come to a workspace that goes with the account of whoever was alone there', async () => {
  await updateAccount(database, 'una', { email_verified: true })
  const { id } = await call('gil', 'POST /workspaces', { name: 'Garden' })
  const invitation = { email: 'una@example.com' }
  const { invite } = await call('gil', `POST /workspaces/${id}/invites`, invitation, { 'x-workspace-id': id })
  await expect.poll(() => isAskedTo('una', invite.id)).toBe(true)
  await door.change({ account: 'gil', email: 'gil@example.com' }, c => c.start(leaveWorkspaces, { account: 'gil' }))
  await expect.poll(() => isAskedTo('una', invite.id)).toBe(false)
})

test('an invitation and a link that are withdrawn let nobody in any more', async () => {
  await seedPerson(database, 'yan')
  await updateAccount(database, 'yan', { email_verified: true })
  const { invite: mailed } = await call('ada', 'POST /workspaces/workspace/invites', { email: 'yan@example.com' })
  const { invite: linked, token } = await call('ada', 'POST /workspaces/workspace/invites', {})
  const withdraw = (person: string, invite_id: string) =>
    call(person, 'POST /functions/withdrawInvitation', { workspace_id: 'workspace', invite_id })
  expect(await withdraw('gil', linked.id)).toBe('403 FORBIDDEN')
  for (const { id } of [mailed, linked]) expect((await withdraw('ada', id)).data).toEqual({ id })
  expect(await call('yan', `POST /workspace-invites/${token}/accept`)).toBe('404 LINK_EXPIRED')
  const input = { workspaceId: 'workspace', inviteId: mailed.id }
  expect(await call('yan', 'POST /functions/acceptWorkspaceInvite', input)).toBe('404 LINK_EXPIRED')
})

test('whoever was named among many before they had an account is let in or left out from the day they join', async () => {
  const named = ['zoe', 'zoe.new', ...Array.from({ length: 4900 }, (_, at) => `made-up-${at}`)]
  const member_emails = named.map(name => `${name}@example.com`)
  const board = await call('ada', 'POST /entities/Space', { name: 'Board', is_private: true, member_emails })
  const around = { space_id: board.id, is_private: false }
  const closed = await call('ada', 'POST /entities/List', {
    ...around,
    name: 'Closed',
    denied_member_emails: member_emails,
  })
  const open = await call('ada', 'POST /entities/List', { ...around, name: 'Open' })
  const reached = async (person: string) => {
    const asked = [`Space/${board.id}`, `List/${open.id}`, `List/${closed.id}`]
    const answers = await Promise.all(asked.map(each => call(person, `GET /entities/${each}`)))
    return answers.map(answer => answer.name ?? answer)
  }
  const asNamed = ['Board', 'Open', '404 NOT_FOUND']
  expect(await reached('ada')).toEqual(['Board', 'Open', 'Closed']) // the places are known from now on

  await seedPerson(database, 'zoe')
  await updateAccount(database, 'zoe', { email_verified: true })
  expect(await reached('zoe')).toEqual(Array(3).fill('403 FORBIDDEN'))
  const { invite } = await call('ada', 'POST /workspaces/workspace/invites', { email: 'zoe@example.com' })
  await call('zoe', 'POST /functions/acceptWorkspaceInvite', { workspaceId: 'workspace', inviteId: invite.id })
  expect(await reached('zoe')).toEqual(asNamed)

  // The same goes for an address that somebody takes later.
  await call('ada', `PATCH /entities/Space/${board.id}`, { member_emails: member_emails.slice(1) })
  expect(await reached('zoe')).toEqual(Array(3).fill('404 NOT_FOUND'))
  await door.change({ account: 'zoe', email: 'zoe@example.com' }, c =>
    changeAddress(c.queries, 'zoe', 'zoe.new@example.com'),
  )
  expect(await reached('zoe')).toEqual(asNamed)
})

test('a link lets nobody in as more than its maker could let in by now', async () => {
  const inside = (work: (c: Changing['asSystem']) => Promise<unknown>) =>
    door.change({ account: 'ada', email: 'ada@example.com' }, c => work(c.systemIn('workspace')))
  const give = (role: string) =>
    call('ada', 'POST /functions/manageMembership', {
      workspace_id: 'workspace',
      membership_id: 'member-bea',
      action: 'change_role',
      role_id: `workspace-${role}`,
    })
  await inside(c => c.update('WorkspaceMembership', 'member-bea', { status: 'active' }))
  await give('admin')
  const { token } = await call('bea', 'POST /workspaces/workspace/invites', { role_id: 'workspace-admin' })
  expect(await call('', `GET /workspace-invites/${token}`)).toMatchObject({ workspace: { name: 'Example' } })
  await give('user')
  await seedPerson(database, 'eve')
  expect(await call('eve', `POST /workspace-invites/${token}/accept`)).toBe('404 LINK_EXPIRED')
  const told = () => call('ada', 'GET /entities/InboxItem')
  await expect.poll(told).toContainEqual(expect.objectContaining({ message: expect.stringMatching(/a new one/) }))

  // Nor does it when they may do so again, or have been removed and are back.
  const isShut = async () =>
    expect(await call('eve', `POST /workspace-invites/${token}/accept`)).toBe('404 LINK_EXPIRED')
  await give('admin')
  await isShut()
  const { token: later } = await call('bea', 'POST /workspaces/workspace/invites', {})
  const removal = { workspace_id: 'workspace', membership_id: 'member-bea', action: 'remove' }
  await call('ada', 'POST /functions/manageMembership', removal)
  await inside(c => c.update('WorkspaceMembership', 'member-bea', { status: 'active' }))
  await isShut()
  expect(await call('', `GET /workspace-invites/${later}`)).toBe('404 LINK_EXPIRED')
  // Whoever looks after the people sees none of these links any more.
  const sources = { invites: await call('ada', 'GET /entities/WorkspaceInvite'), memberships: [] }
  expect(openInviteLinks(sources)).toEqual([])
})

test('a list of people that comes again gets on to those who have no invitation yet', async () => {
  const crowd = Array.from({ length: 120 }, (_, at) => `known${at}`)
  for (const name of crowd) await seedPerson(database, name)
  const { id: workspaceId } = await call('ada', 'POST /workspaces', { name: 'Choir' })
  const inside = { 'x-workspace-id': workspaceId }
  await call('ada', `PATCH /workspaces/${workspaceId}/auth`, { customPassword: 'Choir-2030' }, inside)
  const bring = (names: string[], more = {}) => {
    const users = names.map(name => ({ email: `${name}@example.com` }))
    return call('ada', 'POST /functions/createWorkspaceUsers', { workspaceId, users, ...more }, inside)
  }
  const done = { data: { memberships: [], users: [] } }
  const countInvites = async () =>
    (await call('ada', 'GET /entities/WorkspaceInvite?limit=500', undefined, inside)).length
  expect(await bring(crowd.slice(0, 60))).toEqual(done)
  expect(await bring(crowd.slice(0, 80))).toEqual(done)
  expect(await countInvites()).toBe(80)
  expect(await bring(crowd)).toBe('429 TOO_MANY_PEOPLE')
  // Whoever is to have another role than the one they were invited as hears of it.
  const { data } = await bring(['known0'], { role_id: `${workspaceId}-guest` })
  expect(data.users).toEqual([])
  const query = { user_email: 'known0@example.com' }
  expect(await call('ada', 'POST /entities/WorkspaceInvite/filter', { query }, inside)).toMatchObject([
    { role_id: `${workspaceId}-guest` },
  ])
})

test('whoever comes by a link is asked no more to come, and is invited anew once they were removed', async () => {
  await seedPerson(database, 'zed')
  await updateAccount(database, 'zed', { email_verified: true })
  const email = 'zed@example.com'
  const { invite } = await call('ada', 'POST /workspaces/workspace/invites', { email })
  const { token } = await call('ada', 'POST /workspaces/workspace/invites', {})
  await expect.poll(() => isAskedTo('zed', invite.id)).toBe(true)
  await call('zed', `POST /workspace-invites/${token}/accept`)
  await expect.poll(() => isAskedTo('zed', invite.id)).toBe(false)

  const query = { user_email: email }
  const [{ id: membership_id }] = await call('ada', 'POST /entities/WorkspaceMembership/filter', { query })
  const removal = { workspace_id: 'workspace', membership_id, action: 'remove' }
  await call('ada', 'POST /functions/manageMembership', removal)
  const { id } = await call('ada', 'POST /entities/List', { name: 'Plans', space_id: 'studio' })
  const who = { type: 'USER', id: email }
  await call('ada', 'POST /functions/shareWith', { kind: 'List', id, who, level: 'VIEW' })
  const [{ id: inviteId }] = await call('ada', 'POST /entities/WorkspaceInvite/filter', { query })
  await call('zed', 'POST /functions/acceptWorkspaceInvite', { workspaceId: 'workspace', inviteId })
  expect(await call('zed', `GET /entities/List/${id}`)).toMatchObject({ name: 'Plans' })
})

test('nobody is asked to come by an invitation that has expired, unless it was made anew', async () => {
  await seedPerson(database, 'max')
  await updateAccount(database, 'max', { email_verified: true })
  const invite = async (expires_in_days: number) => {
    const invitation = { email: 'max@example.com', expires_in_days }
    return (await call('ada', 'POST /workspaces/workspace/invites', invitation)).invite.id
  }
  const inADay = async () => {
    await endWaits('expireInvitation', new Date(Date.now() + 2 * 24 * 3_600_000))
    const findWaiting = async () =>
      (await findStarted('expireInvitation')).filter(job => 'account' in job && job.account === 'max')
    await expect.poll(findWaiting).toHaveLength(1) // the end of the month is still to come
    await expect.poll(() => findStarted('settleInboxItems')).toEqual([])
  }
  const id = await invite(1)
  await expect.poll(() => isAskedTo('max', id)).toBe(true)
  expect(await invite(30)).toBe(id)
  await inADay()
  expect(await isAskedTo('max', id)).toBe(true)
  await invite(1)
  await inADay()
  expect(await isAskedTo('max', id)).toBe(false)
})

test.each([
  ['signs up by themselves', 'email-signup/request', 'email-signup/complete', 'token'],
  ['takes up another one', '', 'workspace-invite/complete', 'invite_token'],
])('whoever %s finds the invitation that had come before their account', async (_, request, complete, name) => {
  const email = `${name}@example.com`
  const { id: garden } = await call('ada', 'POST /workspaces', { name: 'Garden' })
  const inside = { 'x-workspace-id': garden }
  const { invite } = await call('ada', `POST /workspaces/${garden}/invites`, { email }, inside)
  await readMail(folder, email) // which they don't open
  if (request) await call('', `POST /auth/${request}`, { email })
  else await call('ada', 'POST /workspaces/workspace/invites', { email })
  const link = await readMail(folder, email)
  const { token } = await call('', `POST /auth/${complete}`, { [name]: link.token, password: 'Hello-123' })
  await expect.poll(() => isAskedTo(token, invite.id)).toBe(true)
})
