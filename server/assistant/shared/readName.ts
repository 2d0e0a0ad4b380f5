import { listAllColleagues } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'

/**
 * How somebody is called in what the assistant proposes to do with them. Of strangers no more is told than the address, not even
 * whether they have an account.
 */
export async function readName({ queries, caller }: Pick<Reading, 'queries' | 'caller'>, email: string) {
  const colleagues = await listAllColleagues(queries, caller.account)
  return colleagues.find(person => person.email === email)?.full_name || email
}
