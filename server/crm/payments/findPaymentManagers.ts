import { hasPermission } from '#common/access/permissions.ts'
import type { Changing } from '#server/core/feature.ts'
import { findPeople } from '#server/core/reach/people.ts'

/** The accounts of all who look after the payments of a workspace. */
export async function findPaymentManagers(c: Changing, workspace: string) {
  const query = { status: 'active' } as const
  const members = await c.systemIn(workspace).list('WorkspaceMembership', { query, limit: 10_000 })
  const accounts = members.map(({ user_id }) => user_id)
  const people = await findPeople(c.queries, accounts, workspace)
  return accounts.filter(
    (_, at) => people[at]?.standing === 'MANAGE' && hasPermission(people[at].permissions, 'crm.access'),
  )
}
