import type { Reading } from '#server/core/feature.ts'
import { listAllKnownPeople } from '#server/people/shared/listAllKnownPeople.ts'

/**
 * How people are called in what the assistant proposes to do with them. Of strangers no more is told than the address, not even
 * whether they have an account.
 */
export async function readNames({ queries, caller }: Pick<Reading, 'queries' | 'caller'>, emails: string[]) {
  const colleagues = emails.length ? await listAllKnownPeople({ caller, queries }) : []
  return emails.map(email => colleagues.find(person => person.email === email)?.full_name || email).join(', ')
}
