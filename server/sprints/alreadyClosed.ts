import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { closedBefore, closedBy } from '#server/sprints/errors.ts'

/** What somebody reads who wanted to close or change a sprint that is over: who was there first. */
export async function alreadyClosed(c: Changing, email?: string | null) {
  const [person] = email ? await findPeople(c.queries, [email]) : []
  const name = person?.full_name || email
  return name ? closedBy(name) : closedBefore()
}
