import { mayOperate, type OperatorRole } from '#common/access/operators.ts'
import type { RecordOf } from '#common/core/records.ts'
import { supportAudience } from '#common/support/categories.ts'
import { readOperatorRole } from '#server/console/shared/operators.ts'
import { forbidden, notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { PLATFORM } from '#server/core/platform.ts'
import { findWorkspaces } from '#server/core/reach/people.ts'
import type { Settings } from '#server/core/settings.ts'

type Case = RecordOf<'SupportCase'>
type Asking = Pick<Reading, 'caller' | 'queries' | 'origin' | 'systemIn'>

export const mayOpenCategory = (role: OperatorRole | null, category: string) =>
  mayOperate(role, 'support') && supportAudience(category).includes(role!)

/** Whether whoever has opened a case still belongs where they did it. */
export const isStillThere = async (c: Pick<Reading, 'queries'>, { requester_id, customer_workspace_id }: Case) =>
  (await findWorkspaces(c.queries, requester_id)).includes(customer_workspace_id)

/**
 * A case, if the caller is its customer or one of the staff for its category. To everybody else it is not there. Every call
 * about a case begins with this.
 */
export async function openCase(c: Asking, id: string, settings: Settings) {
  const [record] = await c.systemIn(PLATFORM).list('SupportCase', { query: { id } })
  if (!record) throw notFound()
  const role = await readOperatorRole(c, settings)
  const isStaff = mayOpenCategory(role, record.category)
  const isCustomer = record.requester_id === c.caller.account && (await isStillThere(c, record))
  if (!isStaff && !isCustomer) throw notFound()
  return { record, isStaff, isCustomer, role }
}

/** The same for what staff alone do. */
export async function openCaseAsStaff(c: Asking, id: string, settings: Settings) {
  const { record, isStaff, role } = await openCase(c, id, settings)
  if (!isStaff) throw forbidden()
  return { record, role: role! }
}
