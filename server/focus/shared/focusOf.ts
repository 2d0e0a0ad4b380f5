import { activeSession } from '#common/focus/focusRules.ts'
import { findAccount, readAccount } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'
import { findPerson, findWorkspaces } from '#server/core/reach/people.ts'

/**
 * Somebody in the workspace of the caller, or in one of their own if they come from a partner's. Whether others focus is nobody's
 * business.
 */
export async function findColleague({ queries, caller }: Pick<Reading, 'queries' | 'caller'>, email: string) {
  const account = await findAccount(queries, email)
  if (!account) return
  const own = caller.isPartner ? await findWorkspaces(queries, caller.account) : [caller.workspace]
  const found = await Promise.all(own.map(workspace => findPerson(queries, account.id, workspace)))
  return found.some(Boolean) ? account : undefined
}

export async function isFocused({ queries }: Pick<Reading, 'queries'>, email: string) {
  const account = await findAccount(queries, email)
  return !!account && activeSession((await readAccount(queries, account.id)).focus?.session)
}
