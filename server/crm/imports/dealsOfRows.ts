import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { dealKey, type ImportedCustomer, type ImportLikeness, nameKey } from '#common/crm/imports/records.ts'
import type { Reading } from '#server/core/feature.ts'
import type { PlannedRow } from '#server/crm/imports/planRows.ts'

/** What a file of deals adds to a customer. */
export type Gains = Pick<ImportedCustomer, 'own' | 'deal'>

/** What has come of a row that was decided, if it was one of a file of deals. */
export function gainsFrom({
  is_filled,
  decision,
  likeness,
  input,
  corrected,
}: Pick<RecordOf<'CrmImportRow'>, 'is_filled' | 'decision' | 'likeness' | 'input' | 'corrected'>): Gains[] {
  const deal = input?.customer?.deal ?? corrected?.deal
  // Somebody has found that the customer has it already.
  if (decision === 'SKIP' && likeness?.by === 'DEAL') return [{ deal }]
  const isFilled = is_filled ?? (decision === 'CREATE' && !!input?.customer?.deal)
  return isFilled ? [{ ...input?.customer, ...corrected, deal }] : []
}

/** The deals of somebody who was found by their name, and not by what an earlier file has said. */
export const findDealsOf = (customer_id: readonly string[], c: Reading, limit = 10_000) =>
  c.asSystem.list('CrmRecord', { query: { kind: 'DEAL', customer_id: [...customer_id] }, limit })

/** What tells a deal of somebody from their others. There can be thousands, with which each row is compared. */
const toKnown = (of: string, deal: Parameters<typeof dealKey>[0] & { stage_id?: string | null }) => ({
  of,
  key: dealKey(deal),
  name: nameKey(deal.title),
  stage_id: deal.stage_id,
})

/**
 * Finds the rows whose customer has a deal of this title already, but with another amount or day, or in a stage that neither an earlier file
 * nor the deal itself has: only people know whether it is the same deal.
 */
export async function findUnclearDeals(
  rows: readonly { row: PlannedRow; likeness?: ImportLikeness }[],
  c: Reading,
): Promise<ReadonlySet<PlannedRow>> {
  const keys = rows.map(({ row }) => row.keys[0]!)
  const customers = rows.flatMap(({ likeness }) =>
    likeness?.id && ['NAME', 'SOURCE'].includes(likeness.by) ? likeness.id : [],
  )
  const [decided, deals] = await Promise.all([
    c.asSystem.list('CrmImportRow', { query: { keys, kind: 'CUSTOMER', state: 'DECIDED' }, limit: 100 * rows.length }),
    customers.length ? findDealsOf(customers, c) : [],
  ])
  const said = groupBy(
    decided.flatMap(row => gainsFrom(row).flatMap(({ deal }) => (deal ? toKnown(row.keys[0]!, deal) : []))),
    ({ of }) => of,
  )
  const current = groupBy(
    deals.map(deal => toKnown(deal.customer_id!, deal)),
    ({ of }) => of,
  )
  const isUnclear = ({ row, likeness }: (typeof rows)[number]) => {
    const deal = row.input?.customer?.deal
    if (!deal) return false
    const wanted = toKnown(row.keys[0]!, deal)
    const before = said.get(wanted.of) ?? []
    const now = current.get(likeness?.id ?? '') ?? []
    const there = likeness?.by === 'NAME' ? [...before, ...now] : before
    const isSame = ({ key }: typeof wanted) => key === wanted.key
    return there.some(isSame)
      ? ![...before, ...now].some(each => isSame(each) && each.stage_id === wanted.stage_id)
      : there.some(({ name }) => name === wanted.name)
  }
  return new Set(rows.flatMap(each => (isUnclear(each) ? each.row : [])))
}
