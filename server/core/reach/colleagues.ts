import { findAccount } from '#server/core/accounts/accounts.ts'
import type { Queries } from '#server/core/database/database.ts'
import { type Caller, outside, toCaller } from '#server/core/reach/callers.ts'
import { findPartners, findPerson } from '#server/core/reach/people.ts'
import { readReach } from '#server/core/reach/places.ts'

/** For what depends on others than the caller: finds them as the rules of access see them in a workspace. `isForLater`: see `findPeople`. */
export async function openColleagues(queries: Queries, workspace: string, isForLater?: boolean) {
  const around = await readReach(queries, workspace)
  return {
    places: around.places,
    /** Nothing for whoever belongs neither to the workspace nor to a partner that sends them. */
    find: async (email: string): Promise<Caller | undefined> => {
      const account = await findAccount(queries, email)
      if (!account) return
      const member = await findPerson(queries, account.id, workspace, isForLater)
      const standing = member ?? (await findPartners(queries, [account.id], workspace))[0]
      return standing ? toCaller({ ...standing, email }, { account: account.id, workspace }, around) : undefined
    },
  }
}

/**
 * A member as if they reached no place. It tells whether a record is open to them by its own people, such as its owner and team, without a
 * look at the whole workspace.
 */
export async function findNamed(queries: Queries, workspace: string, email: string): Promise<Caller | undefined> {
  const account = await findAccount(queries, email)
  const standing = account && (await findPerson(queries, account.id, workspace))
  return standing ? { ...outside(account.id, email), ...standing, email, workspace } : undefined
}
