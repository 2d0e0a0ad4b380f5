import { expect, test } from 'vitest'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import type { Feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const features = import.meta.glob<Feature>(
  '/server/{admin,chat,inbox,notifications,roles,sharing,spaces,tasks,tasks/types,workspaces}/feature.ts',
  {
    import: 'default',
    eager: true,
  },
)
const { call, database, door } = await openTestDoor(Object.values(features))
await door.ready() // from then on jobs are done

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

test('whoever was removed comes back by none of their own invitations, and the others are not forgotten', async () => {
  await updateAccount(database, 'una', { email_verified: true })
  const invite = (person: string, invitation: object) =>
    call(person, 'POST /workspaces/workspace/invites', invitation).then(({ token, invite }) => token ?? invite.id)
  const asAda = { account: 'ada', email: 'ada@example.com' }
  await door.change(asAda, c =>
    c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', { permissions: ['members.manage'] }),
  )
  const [link, inviteId] = [await invite('bea', {}), await invite('bea', { email: 'una@example.com' })]
  const removal = { workspace_id: 'workspace', membership_id: 'member-bea', action: 'remove' }
  await call('ada', 'POST /functions/manageMembership', removal)

  const accept = () => call('una', 'POST /functions/acceptWorkspaceInvite', { workspaceId: 'workspace', inviteId })
  expect(await call('', `GET /workspace-invites/${link}`)).toBe('404 LINK_EXPIRED')
  expect(await call('una', `POST /workspace-invites/${link}/accept`)).toBe('404 LINK_EXPIRED')
  expect(await accept()).toBe('404 LINK_EXPIRED')
  await expect
    .poll(() => call('ada', 'GET /entities/InboxItem'))
    .toMatchObject([{ title: 'Invitations by Bea have ended', message: expect.stringContaining('una@example.com') }])

  // Whoever shares something with the person invites them anew.
  const { id } = await call('ada', 'POST /entities/List', { name: 'Plans', space_id: 'studio' })
  const who = { type: 'USER', id: 'una@example.com' }
  await call('ada', 'POST /functions/shareWith', { kind: 'List', id, who, level: 'VIEW' })
  expect(await accept()).toMatchObject({ data: { workspace: { name: 'Example' } } })
  expect(await call('una', `GET /entities/List/${id}`)).toMatchObject({ name: 'Plans' })
})
