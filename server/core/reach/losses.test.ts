/*
 * Both tests call the features through one test door and look at what somebody's removal means for
 * things in the trash. The first restores a list after its reader has left, returned and become
 * owner; the second rebuilds the loss table from its migration. They share one database, so the
 * first hands ownership back to ada, in whose name `manage` acts.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import type { Feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { seedCrowd } from '#tests/people.ts'

const features = import.meta.glob<Feature>('/server/{admin,chat,roles,sharing,spaces,tasks,workspaces}/feature.ts', {
  import: 'default',
  eager: true,
})
const { call, database, endWaits } = await openTestDoor(Object.values(features))
await seedCrowd(database, 2, { name: 'tom' })

const manage = async (name: string, action: object) => {
  const input = { workspace_id: 'workspace', membership_id: `member-${name}`, ...action }
  expect(await call('ada', 'POST /functions/manageMembership', input)).toHaveProperty('data')
}
const remove = (name: string) => manage(name, { action: 'remove' })

test('whoever is back and owns the workspace now brings back what was deleted before they left', async () => {
  await call('ada', 'POST /entities/List', { id: 'plans', name: 'Plans', space_id: 'studio' })
  await call('ada', 'DELETE /entities/List/plans')
  // The removal has to follow the deletion: a loss counts for a restored record only if `at >=
  // since`.
  await remove('bea')
  const { token } = await call('ada', 'POST /workspaces/workspace/invites', { role_id: 'workspace-user' })
  await call('bea', `POST /workspace-invites/${token}/accept`)
  const give = (from: string, to: string) =>
    call(from, 'POST /workspaces/workspace/transfer-ownership', { email: `${to}@example.com` })
  await give('ada', 'bea')
  const [item] = await call('bea', 'GET /entities/TrashItem')
  expect(item).toMatchObject({ title: 'Plans' })
  await call('bea', `POST /entities/TrashItem/${item.id}/restore`)
  expect(await call('bea', 'GET /entities/List/plans')).toMatchObject({ name: 'Plans' })
  await give('bea', 'ada')
})

test('who has lost what before it was noted has lost what lay in the trash by then', async () => {
  await remove('tom-0')
  await endWaits()
  await database.query('drop table loss')
  // With the table dropped, the rows below can only come from this script. Its path is relative,
  // so tests must start in the repository root.
  await database.query(readFileSync('server/core/migrations/2026-12-30-1105-losses.sql', 'utf8'))
  // One account may have a row for each way, as tom-0 does; bea, who came back, has none.
  expect(await database.query('select account, way from loss order by account, way')).toEqual([
    { account: 'gil', way: 'GUEST' },
    { account: 'tom-0', way: 'GUEST' },
    { account: 'tom-0', way: 'LEFT' },
  ])
})
