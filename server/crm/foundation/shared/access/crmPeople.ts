import { hasAnyPermission } from '#common/access/permissions.ts'
import { hiddenNames } from '#common/crm/governance/fieldAccess.ts'
import { listColleagues } from '#server/core/accounts/accounts.ts'
import type { Queries } from '#server/core/database/database.ts'
import type { Reading } from '#server/core/feature.ts'
import { findPeople } from '#server/core/reach/people.ts'
import { notInCrm } from '#server/crm/foundation/errors.ts'

async function findUsers(queries: Queries, workspace: string, emails?: readonly string[]) {
  const people = (await listColleagues(queries, workspace, emails)).filter(({ is_disabled }) => !is_disabled)
  const ids = people.map(({ id }) => id)
  const standings = await findPeople(queries, ids, workspace)
  return people.flatMap((person, at) => {
    const { standing = null, permissions = {} } = standings[at] ?? {}
    return standing && hasAnyPermission(permissions, ['crm.access']) ? { person, standing, permissions } : []
  })
}

/** Everybody who uses the CRM of this workspace, or those of them with these addresses. */
export const listCrmPeople = async (
  { caller, queries }: Pick<Reading, 'caller' | 'queries'>,
  emails?: readonly string[],
) => (await findUsers(queries, caller.workspace, emails)).map(({ person }) => person)

/** Of those with these addresses, who uses the CRM and sees the amounts of quotations. */
export const listPriceReaders = async (
  { caller, queries }: Pick<Reading, 'caller' | 'queries'>,
  emails: readonly string[],
) =>
  (await findUsers(queries, caller.workspace, emails)).flatMap(({ person, permissions }) =>
    hiddenNames(permissions, ['QUOTE']).includes('amount') ? [] : person,
  )

/** Those who may also take data out of it. */
export const listExporters = async (
  { caller, queries }: Pick<Reading, 'caller' | 'queries'>,
  emails?: readonly string[],
) =>
  (await findUsers(queries, caller.workspace, emails)).flatMap(({ person, permissions }) =>
    hasAnyPermission(permissions, ['data.export']) ? person : [],
  )

/** Those who also configure it, in any workspace: see `configuresCrm`. */
export const listCrmManagers = async (queries: Queries, workspace: string) =>
  (await findUsers(queries, workspace)).flatMap(({ person, standing }) => (standing === 'MANAGE' ? person : []))

/** Refuses to give something to people who could not open it. */
export async function checkCrmPeople(c: Pick<Reading, 'caller' | 'queries'>, emails: readonly string[]) {
  if (!emails.length) return
  const known = new Set((await listCrmPeople(c, emails)).map(({ email }) => email))
  const strangers = emails.filter(email => !known.has(email))
  if (strangers.length) throw notInCrm(strangers.join(', '))
}
