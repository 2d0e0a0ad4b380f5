import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { dealKey, type ImportedCustomer, type ImportLikeness, nameKey, sourceOf } from '#common/crm/imports/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { findAllProfiles } from '#server/crm/customers/shared/findProfiles.ts'
import type { PlannedRow } from '#server/crm/imports/planRows.ts'

/** What a file of deals adds to a customer. */
export type Gains = Pick<ImportedCustomer, 'own' | 'deal'>

const decidedFields = ['keys', 'is_filled', 'decision', 'likeness', 'input', 'corrected'] as const
type Decided = Pick<RecordOf<'CrmImportRow'>, (typeof decidedFields)[number]>

/** What has come of a row that was decided, if it was one of a file of deals. */
function gainsFrom({ is_filled, decision, likeness, input, corrected }: Decided): Gains[] {
  const deal = input?.customer?.deal ?? corrected?.deal
  // Somebody has found that the customer has it already.
  if (decision === 'SKIP' && likeness?.by === 'DEAL') return [{ deal }]
  const isFilled = is_filled ?? (decision === 'CREATE' && !!input?.customer?.deal)
  return isFilled ? [{ ...input?.customer, ...corrected, deal }] : []
}

/** The canonical profiles of customers, by the ids of any of their profiles. */
type Profiles = Awaited<ReturnType<typeof findAllProfiles>>

/**
 * What earlier files of a source have added to those whom it knows by these `sourceKey`s, and to these customers, by their canonical ids: one can
 * be known by something else since, as when a namesake appears. Each deal has a row of its own in each file, so that there can be thousands: if
 * some were missing here, these deals would come in once more.
 */
export async function findGained(keys: readonly string[], profiles: Profiles, c: Reading) {
  const query = { keys: [...keys, ...profiles.keys()], kind: 'CUSTOMER', state: 'DECIDED' }
  const rows = toRecords(await c.asSystem.lean('CrmImportRow', decidedFields, { query }))
  const source = sourceOf(keys[0])
  return rows.flatMap(row => {
    const [own = '', ...others] = row.keys
    const customers = sourceOf(own) === source ? others.flatMap(key => profiles.get(key) ?? []) : []
    return gainsFrom(row).flatMap(gains => [own, ...new Set(customers)].map(of => ({ of, gains })))
  })
}

const fieldsOfDeals = ['customer_id', 'title', 'amount', 'currency', 'expected_close', 'stage_id'] as const
type KnownDeal = Pick<RecordOf<'CrmRecord'>, (typeof fieldsOfDeals)[number]>

/** All deals of these customers, wherever they have come from. They lie with any of their profiles. */
export async function findDealsOf(profiles: Profiles, c: Reading): Promise<ReadonlyMap<string, KnownDeal[]>> {
  if (!profiles.size) return new Map()
  const query = { kind: 'DEAL', customer_id: [...profiles.keys()] }
  const deals = toRecords(await c.asSystem.lean('CrmRecord', fieldsOfDeals, { query }))
  const byCustomer = groupBy(deals, ({ customer_id }) => profiles.get(customer_id!)!)
  return new Map([...profiles].map(([id, canonical]) => [id, byCustomer.get(canonical) ?? []]))
}

/** The customers of those deals that rows name by their own ids, as our files do. Nothing is added to these. */
export async function findOwnDeals(
  rows: readonly Pick<PlannedRow, 'input'>[],
  c: Reading,
): Promise<ReadonlyMap<string, string>> {
  const ids = rows.flatMap(({ input }) => input?.deal_id ?? [])
  if (!ids.length) return new Map()
  const query = { kind: 'DEAL', id: ids }
  const deals = toRecords(await c.asSystem.lean('CrmRecord', ['id', 'customer_id'], { query }))
  return new Map(deals.map(({ id, customer_id }) => [id, customer_id!]))
}

/** Somebody may have taken a stage away since a file was read, and said which one gets its deals. */
export async function openStagesNow(c: Reading) {
  const pipelines = await c.asSystem.list('CrmPipeline', { limit: 500 })
  const former = pipelines.flatMap(({ former_stages = [] }) => former_stages)
  const successors = new Map(former.map(({ id, successor_id }) => [id, successor_id]))
  return function findStageNow(stage_id: string): string {
    const next = successors.get(stage_id)
    return next ? findStageNow(next) : stage_id
  }
}

/** What tells a deal of somebody from their others. */
const toKnown = (of: string, deal: Parameters<typeof dealKey>[0] & { stage_id?: string | null }) => ({
  of,
  key: dealKey(deal),
  name: nameKey(deal.title),
  stage_id: deal.stage_id ?? '',
})

/**
 * Finds the rows whose customer has a deal of this title already, but with another amount or day, or in a stage that neither an earlier file
 * nor the deal itself has: only people know whether it is the same deal.
 */
export async function findUnclearDeals<Row extends Pick<PlannedRow, 'keys' | 'input'>>(
  rows: readonly { row: Row; likeness?: ImportLikeness }[],
  c: Reading,
): Promise<ReadonlySet<Row>> {
  const keys = rows.map(({ row }) => row.keys[0]!)
  const customers = rows.flatMap(({ likeness }) =>
    likeness?.id && ['NAME', 'SOURCE'].includes(likeness.by) ? likeness.id : [],
  )
  const profiles = customers.length ? await findAllProfiles([...new Set(customers)], c) : new Map<string, string>()
  const [gained, deals, findStageNow] = await Promise.all([
    findGained(keys, profiles, c),
    findDealsOf(profiles, c),
    openStagesNow(c),
  ])
  const titles = new Set(rows.flatMap(({ row }) => nameKey(row.input?.customer?.deal?.title ?? '') || []))
  const isWanted = ({ title }: { title: string }) => titles.has(nameKey(title))
  const said = groupBy(
    gained.flatMap(({ of, gains: { deal } }) => (deal && isWanted(deal) ? toKnown(of, deal) : [])),
    ({ of }) => of,
  )
  const current = new Map(
    [...deals].map(([id, theirs]) => [id, theirs.filter(isWanted).map(deal => toKnown(id, deal))]),
  )
  const isUnclear = ({ row, likeness }: (typeof rows)[number]) => {
    const deal = row.input?.customer?.deal
    if (!deal) return false
    const wanted = toKnown(row.keys[0]!, deal)
    const id = likeness?.id ?? ''
    const there = [wanted.of, profiles.get(id) ?? ''].flatMap(of => said.get(of) ?? []).concat(current.get(id) ?? [])
    const same = there.filter(({ key }) => key === wanted.key)
    return same.length
      ? !same.some(({ stage_id }) => findStageNow(stage_id) === findStageNow(wanted.stage_id))
      : there.some(({ name }) => name === wanted.name)
  }
  return new Set(rows.flatMap(each => (isUnclear(each) ? each.row : [])))
}
