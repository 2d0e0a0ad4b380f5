import { addDecimals, type Decimal, multiplyDecimals, toDecimal, trimDecimal } from '#common/core/decimals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { SalesStage } from '#common/crm/configuration/records.ts'
import type { ForecastExclusions, ForecastReport } from '#common/crm/forecasts/functions.ts'
import type { ForecastScope, SalesTargetScope } from '#common/crm/forecasts/records.ts'
import type { ForecastCategory } from '#common/crm/records/recordLabels.ts'
import type { Reading } from '#server/core/feature.ts'
import { type PastDeal, readCredit, readDeals } from '#server/crm/forecasts/readDeals.ts'
import { boundsOf } from '#server/crm/forecasts/shared/daysIn.ts'
import { readFirstWins } from '#server/crm/forecasts/shared/readFirstWins.ts'
import type { Sight } from '#server/crm/forecasts/shared/sight.ts'

export interface CountedDeal extends PastDeal {
  category: ForecastCategory
  amount: Decimal
  /** The instant at which it was first won. */
  wonAt?: string
}

export const sumOf = (decimals: readonly Decimal[]) => trimDecimal(addDecimals(['0', ...decimals]))

const scopes = [
  ['owner_email', 'REP'],
  ['team_id', 'TEAM'],
  ['territory_id', 'TERRITORY'],
] as const satisfies readonly (readonly [keyof ForecastScope, SalesTargetScope])[]

/** The deals that a forecast is about, as they stood at an instant. What was lost by then counts nowhere. */
export async function findForecast(
  { currency, timezone, closesFrom, closesTo, ...of }: ForecastScope & { asOf: string },
  c: Sight,
) {
  const all = await readDeals(of.asOf, c)
  const wins = await readFirstWins(
    all.flatMap(({ id, status }) => (status === 'WON' ? id : [])),
    c,
    of.asOf,
  )
  const [start, end] = boundsOf(timezone, closesFrom, closesTo)
  let deals = all.filter(({ id, status }) => {
    const won = wins.get(id)
    return won ? won >= start && won < end : status === 'OPEN'
  })
  for (const [field, scope] of scopes) {
    const wanted = of[field]
    if (!wanted) continue
    // What is won stays with whoever has won it.
    const credited = deals.map(({ id, customer_id, created_date }) => ({
      id,
      customer_id,
      at: wins.get(id) ?? (created_date > of.asOf ? created_date : of.asOf),
    }))
    const whose = await readCredit({ scope, timezone }, credited, c)
    deals = deals.filter((_, at) => whose[at] === wanted)
  }

  const excluded: ForecastExclusions = {
    unobservedHistory: 0,
    currencyMismatch: 0,
    unknownCloseDate: 0,
    outsideCloseRange: 0,
    historicallyArchived: 0,
  }
  function whyNot({ status, archived_at, stage, expected_close: day, ...deal }: PastDeal) {
    const isOpen = status === 'OPEN'
    if (isOpen && archived_at) return 'historicallyArchived'
    if (!stage) return 'unobservedHistory'
    if (deal.currency !== currency) return 'currencyMismatch'
    if (!isOpen || (!closesFrom && !closesTo)) return
    if (!day) return 'unknownCloseDate'
    return (closesFrom && day < closesFrom) || (closesTo && day > closesTo) ? 'outsideCloseRange' : undefined
  }
  const counted = deals.flatMap((deal): CountedDeal[] => {
    const reason = whyNot(deal)
    if (reason) {
      excluded[reason]++
      return []
    }
    const wonAt = wins.get(deal.id)
    const category = wonAt ? 'CLOSED' : (deal.forecast_category ?? 'PIPELINE')
    return [{ ...deal, category, amount: deal.amount ?? '0', wonAt }]
  })
  return { counted, excluded, all }
}

const weigh = (amount: Decimal, { probability }: SalesStage) =>
  trimDecimal(multiplyDecimals(multiplyDecimals(amount, toDecimal(probability)), '0.01'))

/** What the open deals of a forecast come to. */
export async function readForecast(forecast: ForecastScope & { asOf: string }, c: Reading): Promise<ForecastReport> {
  const { counted, excluded } = await findForecast(forecast, c)
  const open = counted.filter(({ category }) => category !== 'CLOSED')
  const groups = [
    ...groupBy(open, ({ owner_email, stage, category }) => JSON.stringify([owner_email, stage!.id, category])).values(),
  ].map(alike => {
    const [{ owner_email, stage, category }] = alike as [CountedDeal]
    const amount = sumOf(alike.map(each => each.amount))
    return {
      owner_email,
      stageId: stage!.id,
      stageName: stage!.name,
      category,
      records: alike.length,
      amount,
      weighted: weigh(amount, stage!),
    }
  })
  return {
    records: open.length,
    total: sumOf(groups.map(({ amount }) => amount)),
    weighted: sumOf(groups.map(({ weighted }) => weighted)),
    currency: forecast.currency,
    unit: forecast.currency === 'IRR' ? 'RIAL' : 'MAJOR',
    groups: groups.toSorted(
      (one, other) => one.owner_email.localeCompare(other.owner_email) || other.records - one.records,
    ),
    excluded,
  }
}
