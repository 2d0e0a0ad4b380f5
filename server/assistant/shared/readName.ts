import { listAllColleagues } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'

/**
 * How somebody is called in what the assistant proposes to do with them. Of strangers it tells no more than their address, not
 * even whether they have an account.
 */
export async function readName({ caller, queries }: Pick<Reading, 'caller' | 'queries'>, email: string) {
  const colleagues = await listAllColleagues(queries, caller.account)
  return colleagues.find(person => person.email === email)?.full_name || email
}
