import type { RecordOf } from '#common/core/records.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import type { SalesStage } from '#common/crm/configuration/records.ts'
import type { SalesTarget } from '#common/crm/forecasts/records.ts'
import { hiddenNames } from '#common/crm/governance/fieldAccess.ts'
import { fieldHidden } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { findPastCustomers } from '#server/crm/customers/shared/findCustomersOf.ts'
import { readPast } from '#server/crm/forecasts/queries.ts'
import type { Sight } from '#server/crm/forecasts/shared/sight.ts'

const fields = [
  'id',
  'title',
  'created_date',
  'record_revision',
  'customer_id',
  'status',
  'stage_id',
  'amount',
  'currency',
  'expected_close',
  'forecast_category',
  'owner_email',
  'team_id',
  'archived_at',
  'is_imported',
] as const satisfies (keyof RecordOf<'CrmRecord'>)[]

export type PastDeal = Pick<RecordOf<'CrmRecord'>, (typeof fields)[number]> & {
  /** As it was then, if anybody knows that. */
  stage?: SalesStage
}

/** Refuses whoever does not see all that a figure is made of: they would take it for something else. */
export function checkFigures({ caller }: Pick<Reading, 'caller'>, ...others: string[]) {
  const hidden = hiddenNames(caller.permissions, ['DEAL', 'CUSTOMER'])
  if ([...fields, ...others].some(name => hidden.includes(name))) throw fieldHidden()
}

/** All deals that the caller may see today, as they stood at an instant. */
export async function readDeals(asOf: string, c: Sight): Promise<PastDeal[]> {
  checkFigures(c)
  const query = { kind: 'DEAL' } as const
  const [deals, changes, pipelines, changedPipelines] = await Promise.all([
    c.lean('CrmRecord', fields, { query }),
    c.beginnings('CrmRecord', { query, since: asOf }),
    c.asSystem.list('CrmPipeline', { limit: 500 }),
    c.asSystem.beginnings('CrmPipeline', { since: asOf }),
  ])
  const stages = new Map(
    pipelines.flatMap(({ id, stages }) =>
      (changedPipelines.get(id)?.stages ?? stages).map(stage => [stage.id, stage] as const),
    ),
  )
  return toRecords(deals).flatMap(deal => {
    // What was imported since was there already, and nobody knows how it stood.
    if (deal.created_date > asOf) return deal.is_imported ? deal : []
    const before = changes.get(deal.id)
    const past = before ? { ...deal, ...before, title: deal.title } : deal
    return { ...past, stage: stages.get(past.stage_id ?? '') }
  })
}

type Credit = Pick<SalesTarget, 'scope' | 'timezone'>
const creditFields = { REP: 'owner_email', TEAM: 'team_id' } as const

/** Whose each of these deals was at an instant: of which owner, team or territory. */
export async function readCredit(
  { scope, timezone }: Credit,
  deals: readonly { id: string; customer_id: string; at: string }[],
  c: Pick<Reading, 'queries' | 'caller' | 'asSystem'>,
): Promise<(string | null)[]> {
  if (!deals.length) return []
  if (scope !== 'TERRITORY')
    return (await readPast(
      c.queries,
      deals.map(({ id, at }) => ({ id, at, field: creditFields[scope] })),
    )) as (string | null)[]
  checkFigures(c, 'territory_id')
  const customers = await findPastCustomers(deals, c)
  const ofCustomer = async (field: string) =>
    (await readPast(
      c.queries,
      deals.map(({ at }, turn) => ({ id: customers[turn]!, at, field })),
    )) as (string | null)[]
  const [territories, starts, ends] = await Promise.all([
    ofCustomer('territory_id'),
    ofCustomer('territory_starts_on'),
    ofCustomer('territory_ends_on'),
  ])
  return territories.map((territory, at) => {
    const [start, end] = [starts[at], ends[at]]
    if (!territory || (!start && !end)) return territory
    const { day } = clockIn(timezone, new Date(deals[at]!.at))
    return (start && day < start) || (end && day > end) ? null : territory
  })
}
