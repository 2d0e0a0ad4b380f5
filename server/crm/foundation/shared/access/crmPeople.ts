import { hasAnyPermission } from '#common/access/permissions.ts'
import type { Standing } from '#common/access/standing.ts'
import { seesAmounts } from '#common/crm/governance/fieldAccess.ts'
import type { Queries } from '#server/core/database/database.ts'
import type { Reading } from '#server/core/feature.ts'
import { listMembers } from '#server/core/reach/listMembers.ts'
import { notInCrm } from '#server/crm/foundation/errors.ts'

/** Whether somebody uses the CRM, by what they hold in the workspace. */
export const usesCrm = ({ standing, permissions }: Standing) =>
  !!standing && hasAnyPermission(permissions, ['crm.access'])

/** Whether somebody uses the CRM and sees the amounts of quotations. */
export const readsPrices = (person: Standing) => usesCrm(person) && seesAmounts(person)

const findUsers = async (queries: Queries, workspace: string, emails?: readonly string[]) =>
  (await listMembers(queries, workspace, emails)).filter(usesCrm)

/** Everybody who uses the CRM of this workspace, or those of them with these addresses. */
export const listCrmPeople = ({ caller, queries }: Pick<Reading, 'caller' | 'queries'>, emails?: readonly string[]) =>
  findUsers(queries, caller.workspace, emails)

/** Of those with these addresses, who uses the CRM and sees the amounts of quotations. */
export const listPriceReaders = async (
  { caller, queries }: Pick<Reading, 'caller' | 'queries'>,
  emails: readonly string[],
) => (await listMembers(queries, caller.workspace, emails)).filter(readsPrices)

/** Those who may also take data out of it. */
export const listExporters = async (
  { caller, queries }: Pick<Reading, 'caller' | 'queries'>,
  emails?: readonly string[],
) =>
  (await findUsers(queries, caller.workspace, emails)).filter(({ permissions }) =>
    hasAnyPermission(permissions, ['data.export']),
  )

/** Those who also configure it, in any workspace: see `configuresCrm`. */
export const listCrmManagers = async (queries: Queries, workspace: string) =>
  (await findUsers(queries, workspace)).filter(({ standing }) => standing === 'MANAGE')

/** Refuses to give something to people who could not open it. */
export async function checkCrmPeople(c: Pick<Reading, 'caller' | 'queries'>, emails: readonly string[]) {
  if (!emails.length) return
  const known = new Set((await listCrmPeople(c, emails)).map(({ email }) => email))
  const strangers = emails.filter(email => !known.has(email))
  if (strangers.length) throw notInCrm(strangers.join(', '))
}
