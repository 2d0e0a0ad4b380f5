import { findPeople } from '#server/core/accounts/accounts.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

/** What somebody reads who wanted to close or change a sprint that is over: who was there first. */
export async function alreadyClosed(c: Changing, email?: string | null) {
  const [person] = email ? await findPeople(c.queries, [email]) : []
  const name = person?.full_name || email
  return new Refusal(
    409,
    'SPRINT_CLOSED',
    name ? `${name} has closed this sprint already.` : 'This sprint is closed already.',
  )
}
