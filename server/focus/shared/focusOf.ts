import { activeSession } from '#common/focus/focusRules.ts'
import { findAccount, readAccount } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'
import { findPerson } from '#server/core/reach/people.ts'

/** Somebody in the workspace of the caller. Whether others focus is nobody's business. */
export async function findColleague({ queries, caller }: Pick<Reading, 'queries' | 'caller'>, email: string) {
  const account = await findAccount(queries, email)
  return account && (await findPerson(queries, account.id, caller.workspace)) ? account : undefined
}

export async function isFocused({ queries }: Pick<Reading, 'queries'>, email: string) {
  const account = await findAccount(queries, email)
  return !!account && activeSession((await readAccount(queries, account.id)).focus?.session)
}
