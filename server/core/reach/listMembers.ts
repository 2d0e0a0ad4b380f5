import type { Standing } from '#common/access/standing.ts'
import type { RecordOf } from '#common/core/records.ts'
import { listColleagues } from '#server/core/accounts/accounts.ts'
import type { Queries } from '#server/core/database/database.ts'
import { findPeople } from '#server/core/reach/people.ts'

export type Member = RecordOf<'User'> & Standing

/** Everybody who is in a workspace and can come, or those of them with these addresses, with what they hold there. */
export async function listMembers(queries: Queries, workspace: string, emails?: readonly string[]): Promise<Member[]> {
  const people = await listColleagues(queries, workspace, emails)
  const accounts = people.map(({ id }) => id)
  const standings = await findPeople(queries, accounts, workspace)
  return people.flatMap((person, at) => (standings[at] ? { ...person, ...standings[at] } : []))
}
