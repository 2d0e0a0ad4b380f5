import { expect, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import { defaultTerms } from '#common/interactions/terms.ts'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import type { Changing, Feature } from '#server/core/feature.ts'
import { notify } from '#server/notifications/shared/notify.ts'
import { named, openTestDoor } from '#tests/door.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const features = import.meta.glob<Feature>(['../**/feature.ts', '!../core/*'], { import: 'default', eager: true })
const { call, database, door, endWaits } = await openTestDoor(Object.values(features), {
  PLATFORM_ADMINS: 'una@example.com',
})
await door.ready() // from then on jobs are done

const run = async (person: string, name: string, input: object, workspace_id = 'workspace') => {
  const headers = { 'x-workspace-id': workspace_id, ...named(crypto.randomUUID()) }
  const answer = await call(person, `POST /functions/${name}`, { workspace_id, ...input }, headers)
  expect(answer).toHaveProperty('data')
  return answer.data
}

test('whom the platform shuts out for a while finds their notices again, whatever changes there meanwhile', async () => {
  await updateAccount(database, 'una', { email_verified: true })
  const { id: branch } = await call('una', 'POST /workspaces', { name: 'Branch' })
  const admin = (name: string) => [{ email: `${name}@example.com`, role: 'ADMIN' }]
  const connect = async (name: string) => {
    const both = { sender_workspace_id: 'workspace', receiver_workspace_id: branch, terms: defaultTerms('workspace') }
    const { id } = await run('ada', 'createInteraction', { ...both, name, participants: admin('ada') })
    await run('una', 'acceptInteraction', { id, expected_revision: 1, participants: admin('una') }, branch)
    return id
  }
  await connect('Harvest')
  const fair = await connect('Fair')
  const team = await run('ada', 'createTeam', { name: 'Crew', member_emails: ['bea@example.com'] })
  const about = { event: 'assignments', type: 'TASK_ASSIGNED', title: 'Our prices', message: '', url: '/' } as const
  const inside = <Result>(work: (c: Changing) => Promise<Result>) =>
    door.change({ account: 'ada', email: 'ada@example.com' }, work)
  const tell = () => inside(c => c.start(notify, { to: ['bea', 'una'], workspace: 'workspace', ...about }))
  await tell()
  const told = () =>
    inside(async c => {
      const query = { title: about.title, source_workspace_id: ['workspace', branch] }
      const items = ['bea', 'una'].map(person => c.systemIn('', person).list('InboxItem', { query }))
      return (await Promise.all(items)).map(({ length }) => length)
    })
  await expect.poll(told).toEqual([1, 1])

  const letIn = async (isIn: boolean) => {
    await run('una', 'updateUserStatus', { id: 'bea', status: isIn ? 'ACTIVE' : 'DISABLED' })
    await run('una', 'updateWorkspaceStatus', { id: branch, status: isIn ? 'active' : 'suspended' })
  }
  await letIn(false)
  await run('ada', 'deleteTeam', { team_id: team.id })
  await run('ada', 'terminateInteraction', { id: fair })
  await tell()
  const space = await call('ada', 'POST /entities/Space', { name: 'Shop' })
  const { id: list_id } = await call('ada', 'POST /entities/List', { name: 'Prices', space_id: space.id })
  const task = { title: about.title, list_id, assignee_emails: ['bea@example.com'] }
  await call('ada', 'POST /tasks/prices/edits', taskEdit(task, 'create'))
  await expect.poll(told).toEqual([3, 2])
  await endWaits()
  await letIn(true)
  expect(await told()).toEqual([3, 2])
})

test('whoever follows the link of what they have put off, or away, changes nothing of that', async () => {
  const about = { event: 'reminders', type: 'REMINDER', message: '', url: '/Home' } as const
  await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
    for (const title of ['New', 'Snoozed', 'Cleared']) await c.start(notify, { to: ['gil'], title, ...about })
  })
  const told = async (): Promise<RecordOf<'InboxItem'>[]> => call('gil', 'GET /entities/InboxItem?sort=title')
  await expect.poll(told).toHaveLength(3)
  const [cleared, fresh, snoozed] = (await told()).map(({ id }) => id)
  const tomorrow = new Date(Date.now() + 86_400_000).toISOString()
  await run('gil', 'manageInboxItem', { action: 'snooze', item_ids: [snoozed], snoozed_until: tomorrow })
  await run('gil', 'manageInboxItem', { action: 'clear', item_ids: [cleared] })
  const follow = async (id = '') => (await call('gil', `GET /notifications/links/${id}`)).item
  expect([await follow(cleared), await follow(fresh), await follow(snoozed)]).toEqual([undefined, fresh, undefined])
})
