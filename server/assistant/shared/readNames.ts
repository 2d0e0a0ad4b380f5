import { listAllColleagues } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'

/**
 * How people are called in what the assistant proposes to do with them. Of strangers no more is told than the address, not even
 * whether they have an account.
 */
export async function readNames({ queries, caller }: Pick<Reading, 'queries' | 'caller'>, emails: string[]) {
  const colleagues = emails.length ? await listAllColleagues(queries, caller.account) : []
  return emails.map(email => colleagues.find(person => person.email === email)?.full_name || email).join(', ')
}
