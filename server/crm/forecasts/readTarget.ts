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
import { invoicesClosed } from '#server/crm/forecasts/errors.ts'
import { measureInvoices, negate } from '#server/crm/forecasts/measureInvoices.ts'
import { checkFigures } from '#server/crm/forecasts/readDeals.ts'
import { sumOf } from '#server/crm/forecasts/readForecast.ts'
import { boundsOf } from '#server/crm/forecasts/shared/daysIn.ts'
import {
  type CreditedInvoice,
  findCreditedInvoices,
  findWonDeals,
} from '#server/crm/forecasts/shared/findCreditedInvoices.ts'
import { countHidden, type Sight } from '#server/crm/forecasts/shared/sight.ts'

/** A part of a whole, in percent. */
export const percentOf = (part: Decimal, whole: Decimal) =>
  compareDecimals(whole, '0') ? trimDecimal(roundDecimal(multiplyDecimals(divideDecimal(part, whole), '100'), 2)) : null

/**
 * What somebody was the first to win counts for them, as long as it is still won, with its amount of today. Each reader counts the deals
 * that they may see.
 */
async function countWins({ scope, scopeId, measure, currency, startsOn, endsOn, timezone }: SalesTarget, c: Reading) {
  const [start, end] = boundsOf(timezone, startsOn, endsOn)
  async function read(sight: Sight) {
    const won = await findWonDeals({ scope, timezone }, sight, { start, end })
    const theirs = won.filter(({ whose }) => whose === scopeId)
    return {
      won,
      theirs,
      counted: measure === 'WON_COUNT' ? theirs : theirs.filter(deal => deal.currency === currency),
    }
  }
  const { won, theirs, counted } = await read(c)
  return {
    hidden: await countHidden(counted.length, async all => (await read(all)).counted.length, c),
    actual: measure === 'WON_COUNT' ? toDecimal(counted.length) : sumOf(counted.map(({ amount }) => amount ?? '0')),
    excluded: {
      currencyMismatch: theirs.length - counted.length,
      unobservedScope: won.filter(({ whose }) => !whose).length,
    },
  }
}

async function countInvoices(target: SalesTarget, c: Reading) {
  if (!(await c.holds('CrmAccountingConnection', target.connectionId ?? '', 'VIEW'))) throw invoicesClosed()
  const credited = await findCreditedInvoices(target, c)
  const countThose = (invoices: readonly CreditedInvoice[]) =>
    invoices.filter(invoice => compareDecimals(measureInvoices(target, [invoice]).actual, '0')).length
  return {
    ...measureInvoices(target, credited),
    hidden: await countHidden(
      countThose(credited),
      async () => countThose(await findCreditedInvoices(target, c, { isWhole: true })),
      c,
    ),
  }
}

export async function readTarget(target: SalesTarget, c: Reading): Promise<SalesTargetAttainment> {
  checkFigures(c)
  const { actual, excluded, hidden } = await (countsWins(target.measure) ? countWins : countInvoices)(target, c)
  const remaining = addDecimals([target.target, negate(actual)])
  return {
    actual: trimDecimal(actual),
    currency: target.currency,
    target: target.target,
    attainmentPercent: percentOf(actual, target.target),
    remaining: compareDecimals(remaining, '0') > 0 ? trimDecimal(remaining) : '0',
    excluded,
    hidden,
  }
}
