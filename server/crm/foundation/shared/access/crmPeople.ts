import { hasAnyPermission } from '#common/access/permissions.ts'
import { listColleagues } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'
import { findPeople } from '#server/core/reach/people.ts'
import { notInCrm } from '#server/crm/foundation/errors.ts'

/** Everybody who uses the CRM of this workspace, or those of them with these addresses. */
export async function listCrmPeople(
  { caller, queries }: Pick<Reading, 'caller' | 'queries'>,
  emails?: readonly string[],
) {
  const people = await listColleagues(queries, caller.workspace, emails)
  const ids = people.map(({ id }) => id)
  const standings = await findPeople(queries, ids, caller.workspace)
  return people.filter(
    (_, at) => standings[at]?.standing && hasAnyPermission(standings[at].permissions, ['crm.access']),
  )
}

/** Refuses to give something to people who could not open it. */
export async function checkCrmPeople(c: Pick<Reading, 'caller' | 'queries'>, emails: readonly string[]) {
  if (!emails.length) return
  const known = new Set((await listCrmPeople(c, emails)).map(({ email }) => email))
  const strangers = emails.filter(email => !known.has(email))
  if (strangers.length) throw notInCrm(strangers.join(', '))
}
