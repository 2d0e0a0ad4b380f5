import { hasPermission } from '#common/access/permissions.ts'
import type { Changing } from '#server/core/feature.ts'
import { findPeople } from '#server/core/reach/people.ts'

/** The accounts of all who manage the automations of a workspace. */
export async function findRuleManagers(c: Changing, workspace: string) {
  const query = { status: 'active' } as const
  const members = await c.systemIn(workspace).list('WorkspaceMembership', { query, limit: 10_000 })
  const accounts = members.map(({ user_id }) => user_id)
  const people = await findPeople(c.queries, accounts, workspace)
  return accounts.filter((_, at) => !!people[at] && hasPermission(people[at].permissions, 'automations.manage'))
}
