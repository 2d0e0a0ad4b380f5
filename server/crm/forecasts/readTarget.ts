import {
  addDecimals,
  compareDecimals,
  type Decimal,
  divideDecimal,
  multiplyDecimals,
  roundDecimal,
  toDecimal,
  trimDecimal,
} from '#common/core/decimals.ts'
import type { SalesTargetAttainment } from '#common/crm/forecasts/functions.ts'
import { countsWins, type SalesTarget } from '#common/crm/forecasts/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { checkFigures, readCredit, readFirstWins } from '#server/crm/forecasts/readDeals.ts'
import { boundsOf, sumOf } from '#server/crm/forecasts/readForecast.ts'

export const negate = (decimal: Decimal) => multiplyDecimals(decimal, '-1')

/** A part of a whole, in percent. */
export const percentOf = (part: Decimal, whole: Decimal) =>
  compareDecimals(whole, '0') ? trimDecimal(roundDecimal(multiplyDecimals(divideDecimal(part, whole), '100'), 2)) : null

/**
 * What somebody was the first to win counts for them, as long as it is still won, with its amount of today. Each reader counts the deals
 * that they may see.
 */
async function countWins({ scope, scopeId, measure, currency, startsOn, endsOn, timezone }: SalesTarget, c: Reading) {
  checkFigures(c)
  const deals = toRecords(
    await c.lean('CrmRecord', ['id', 'customer_id', 'amount', 'currency'], { query: { kind: 'DEAL', status: 'WON' } }),
  )
  const wins = await readFirstWins(
    deals.map(({ id }) => id),
    c,
  )
  const [start, end] = boundsOf(timezone, startsOn, endsOn)
  const won = deals.flatMap(deal => {
    const at = wins.get(deal.id) ?? ''
    return at >= start! && at < end! ? { ...deal, at } : []
  })
  const whose = await readCredit({ scope, timezone }, won, c)
  const theirs = won.filter((_, at) => whose[at] === scopeId)
  const counted = measure === 'WON_COUNT' ? theirs : theirs.filter(deal => deal.currency === currency)
  return {
    actual: measure === 'WON_COUNT' ? toDecimal(counted.length) : sumOf(counted.map(({ amount }) => amount ?? '0')),
    excluded: {
      currencyMismatch: theirs.length - counted.length,
      unobservedScope: whose.filter(one => !one).length,
    },
  }
}

export async function readTarget(target: SalesTarget, c: Reading): Promise<SalesTargetAttainment> {
  const { actual, excluded } = countsWins(target.measure)
    ? await countWins(target, c)
    : { actual: '0', excluded: { missingOriginalFacts: 0 } }
  const remaining = addDecimals([target.target, negate(actual)])
  return {
    actual,
    currency: target.currency,
    target: target.target,
    attainmentPercent: percentOf(actual, target.target),
    remaining: compareDecimals(remaining, '0') > 0 ? trimDecimal(remaining) : '0',
    excluded,
  }
}
