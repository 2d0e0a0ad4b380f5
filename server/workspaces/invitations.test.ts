import { expect, test } from 'vitest'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import type { Feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const features = import.meta.glob<Feature>(
  '/server/{chat,inbox,notifications,roles,tasks/types,workspaces}/feature.ts',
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
