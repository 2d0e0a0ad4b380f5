import { findPeople } from '#server/core/accounts/accounts.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'

/** How somebody is called in what the assistant proposes to do with them. */
export async function readName({ queries }: Pick<Reading, 'queries'>, email: string) {
  const [person] = await findPeople(queries, [email])
  if (!person) throw wrongInput(`Nobody has an account with the address ${email}.`)
  return person.full_name || email
}
