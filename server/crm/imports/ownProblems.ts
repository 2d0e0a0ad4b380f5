import type { ImportProblem } from '#common/crm/imports/importProblems.ts'
import type { Reading } from '#server/core/feature.ts'
import { findCustomersOf } from '#server/crm/customers/shared/findCustomersOf.ts'
import type { PlannedRow } from '#server/crm/imports/planRows.ts'
import { readOwnValues } from '#server/crm/properties/shared/ownValues.ts'

/**
 * What is wrong with rows of customers who have come back under their own ids. All that is known of them stays, so that a cell which says
 * nothing is only in the way where it should fill a gap.
 */
export async function openOwnProblems(rows: readonly PlannedRow[], c: Reading) {
  const customers = await findCustomersOf(
    rows.map(({ external_id }) => ({ customer_id: external_id })),
    c,
  )
  const known = await readOwnValues('CrmCustomer', [...new Set(customers.values())], c)
  return ({ problem, external_id }: PlannedRow): ImportProblem | undefined => {
    const customer = customers.get(external_id)
    if (!problem || !customer) return
    const { fields, values } = known.get(customer.id)!
    const { contact_points } = customer
    const isInTheWay = ({ code, about }: ImportProblem) => {
      if (code === 'SAME_ID') return true
      if (code === 'PHONE' || code === 'EMAIL') return contact_points?.every(({ kind }) => kind !== code)
      return fields.some(({ name, title }) => title[0] === about && !(name in values))
    }
    const { others = [], ...first } = problem
    const [left, ...more] = [first, ...others].filter(isInTheWay)
    return left && { ...left, ...(more.length && { others: more }) }
  }
}
