import type { Standing } from '#common/access/standing.ts'
import type { Changing } from '#server/core/feature.ts'
import { findPeople } from '#server/core/reach/people.ts'

/** The accounts of all members of a workspace of whom this holds. */
export async function findMembers(c: Changing, workspace: string, isMeant: (member: Standing) => boolean) {
  const query = { status: 'active' } as const
  const members = await c.systemIn(workspace).list('WorkspaceMembership', { query, limit: 10_000 })
  const accounts = members.map(({ user_id }) => user_id)
  const people = await findPeople(c.queries, accounts, workspace)
  return accounts.filter((_, at) => !!people[at] && isMeant(people[at]))
}
