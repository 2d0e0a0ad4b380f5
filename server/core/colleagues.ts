import { findAccount } from '#server/core/accounts/accounts.ts'
import type { Caller } from '#server/core/callers.ts'
import type { Queries } from '#server/core/database.ts'
import { findPerson } from '#server/core/people.ts'
import { readReach } from '#server/core/places.ts'

/** For what depends on others than the caller: finds them as the rules of access see them in a workspace. */
export async function openColleagues(queries: Queries, workspace: string) {
  const { places, closed, around, reachOf } = await readReach(queries, workspace)
  return {
    places,
    /** Nothing for whoever does not belong to the workspace. */
    find: async (email: string): Promise<Caller | undefined> => {
      const account = await findAccount(queries, email)
      const standing = account && (await findPerson(queries, account.id, workspace))
      if (!standing) return
      const person = { ...standing, email }
      return { ...person, account: account.id, workspace, reach: reachOf(person), closed, around }
    },
  }
}
