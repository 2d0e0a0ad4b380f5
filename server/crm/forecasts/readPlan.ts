import { addDecimals, compareDecimals, divideDecimal, roundDecimal, trimDecimal } from '#common/core/decimals.ts'
import type { InputOf } from '#common/core/functions.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { Page } from '#common/core/search.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import type * as functions from '#common/crm/forecasts/functions.ts'
import type {
  AskedForecast,
  ForecastDeal,
  ForecastMovement,
  ForecastPlan,
  MovementReason,
} from '#common/crm/forecasts/functions.ts'
import type { ForecastScope, SalesTarget } from '#common/crm/forecasts/records.ts'
import type { ForecastCategory } from '#common/crm/records/recordLabels.ts'
import { notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { negate } from '#server/crm/forecasts/measureInvoices.ts'
import { type CountedDeal, findForecast, sumOf } from '#server/crm/forecasts/readForecast.ts'
import { percentOf, readTarget } from '#server/crm/forecasts/readTarget.ts'
import { countHidden, type Sight } from '#server/crm/forecasts/shared/sight.ts'

const categories: readonly ForecastCategory[] = ['CLOSED', 'COMMIT', 'BEST_CASE', 'PIPELINE', 'OMITTED']
const MOST_MOVEMENTS = 200

/** The deals that a target is about. */
export const scopeOfTarget = ({
  scope,
  scopeId,
  currency,
  timezone,
  startsOn,
  endsOn,
}: SalesTarget): ForecastScope => ({
  currency,
  timezone,
  closesFrom: startsOn,
  closesTo: endsOn,
  [({ REP: 'owner_email', TEAM: 'team_id', TERRITORY: 'territory_id' } as const)[scope]]: scopeId,
})

const submissionOf = async (id: string, target_id: string, c: Reading) => {
  const submission = await c.get('CrmForecastSubmission', id)
  if (submission.target_id !== target_id) throw notFound()
  return submission
}

async function openForecast({ target_id, submission_id }: AskedForecast, c: Reading) {
  const { target, asOf } = submission_id
    ? await submissionOf(submission_id, target_id, c)
    : { target: await c.get('CrmSalesTarget', target_id), asOf: new Date().toISOString() }
  return { target, asOf, ...(await findForecast({ ...scopeOfTarget(target), asOf }, c)) }
}
type Opened = Awaited<ReturnType<typeof openForecast>>

/** What the deals of each category come to, and how many they are. */
function sumCategories({ counted }: Opened) {
  const groups = groupBy(counted, ({ category }) => category)
  const each = <Value>(read: (deals: readonly CountedDeal[]) => Value) =>
    Object.fromEntries(categories.map(category => [category, read(groups.get(category) ?? [])])) as Record<
      ForecastCategory,
      Value
    >
  const totals = each(deals => sumOf(deals.map(({ amount }) => amount)))
  return { totals, counts: each(({ length }) => length), estimate: sumOf([totals.COMMIT, totals.CLOSED]) }
}

export async function readPlan(
  { compareId, ...asked }: InputOf<typeof functions.readForecastPlan>,
  c: Reading,
): Promise<ForecastPlan> {
  const opened = await openForecast(asked, c)
  const { target, asOf, counted } = opened
  const countAll = async (all: Sight) => (await findForecast({ ...scopeOfTarget(target), asOf }, all)).counted.length
  const { totals, counts, estimate } = sumCategories(opened)
  const remaining = addDecimals([target.target, negate(totals.CLOSED)])
  const pipeline = sumOf([totals.COMMIT, totals.BEST_CASE, totals.PIPELINE])
  return {
    totals,
    counts,
    hidden: await countHidden(counted.length, countAll, c),
    submittedEstimate: estimate,
    pipelineCoverage:
      compareDecimals(remaining, '0') > 0 ? trimDecimal(roundDecimal(divideDecimal(pipeline, remaining), 2)) : null,
    accuracy: asked.submission_id ? await readAccuracy(target, estimate, c) : null,
    ...(compareId && { movement: compare(await openForecast({ ...asked, submission_id: compareId }, c), opened) }),
  }
}

/** How far an estimate was off. Before the period is over nobody knows. */
async function readAccuracy(target: SalesTarget, estimate: string, c: Reading): Promise<ForecastPlan['accuracy']> {
  if (clockIn(target.timezone, new Date()).day <= target.endsOn) return null
  const { actual } = await readTarget(target, c)
  const signedError = trimDecimal(addDecimals([estimate, negate(actual)]))
  return { signedError, percentageError: percentOf(signedError, actual) }
}

/** What has happened to each deal between two forecasts of the same target, the largest changes first. */
function compare(earlier: Opened, later: Opened): ForecastPlan['movement'] {
  const [before, after] = [earlier, later].map(({ counted }) => new Map(counted.map(deal => [deal.id, deal])))
  const [known, now] = [earlier, later].map(({ all }) => new Map(all.map(deal => [deal.id, deal])))
  function reasonsOf(id: string): MovementReason[] {
    const [one, other] = [before!.get(id), after!.get(id)]
    if (one && other) {
      if (one.category !== other.category && other.category === 'CLOSED') return ['CLOSED_WON']
      return [
        ...(one.category === other.category ? [] : ['CATEGORY_CHANGED' as const]),
        ...(compareDecimals(one.amount, other.amount) ? ['AMOUNT_CHANGED' as const] : []),
      ]
    }
    const [first, last] = [known!.get(id), now!.get(id)]
    if (!first) return ['NEW']
    if (last?.status === 'LOST') return ['LOST']
    if (last?.archived_at && !first.archived_at) return ['ARCHIVED']
    if (last?.expected_close !== first.expected_close) return ['CLOSE_DATE_CHANGED']
    if (last?.owner_email !== first.owner_email || last.team_id !== first.team_id) return ['OWNER_CHANGED']
    return ['OTHERWISE_CHANGED']
  }
  const side = (deal?: CountedDeal) => (deal ? { amount: deal.amount, category: deal.category } : null)
  const rows = [...new Set([...before!.keys(), ...after!.keys()])].flatMap((id): ForecastMovement[] => {
    const reasons = reasonsOf(id)
    if (!reasons.length) return []
    const [one, other] = [before!.get(id), after!.get(id)]
    return [{ recordId: id, title: (other ?? one)!.title, reasons, before: side(one), after: side(other) }]
  })
  const sizeOf = ({ before, after }: ForecastMovement) => Number(after?.amount ?? before!.amount)
  return {
    rows: rows.toSorted((one, other) => sizeOf(other) - sizeOf(one)).slice(0, MOST_MOVEMENTS),
    count: rows.length,
    change: trimDecimal(addDecimals([sumCategories(later).estimate, negate(sumCategories(earlier).estimate)])),
  }
}

export async function listDeals(
  { text, after, limit = 50, ...asked }: InputOf<typeof functions.listForecastDeals>,
  c: Reading,
): Promise<Page<ForecastDeal>> {
  const { counted, target } = await openForecast(asked, c)
  const wanted = text ? new Set((await findDeals(text, c)).map(({ id }) => id)) : undefined
  const place = ({ category }: CountedDeal) => categories.indexOf(category) || categories.length
  // As numbers: to compare thousands of texts digit by digit would take seconds.
  const deals = counted
    .filter(({ id }) => !wanted || wanted.has(id))
    .map(deal => ({ deal, place: place(deal), size: Number(deal.amount) }))
    .toSorted(
      (one, other) => one.place - other.place || other.size - one.size || Number(one.deal.id > other.deal.id) || -1,
    )
    .map(({ deal }) => deal)
  const from = after ? Number(after) : 0
  const next = from + limit
  return {
    rows: deals
      .slice(from, next)
      .map(
        ({
          id,
          title,
          customer_id,
          owner_email,
          category,
          amount,
          wonAt,
          expected_close,
          record_revision: revision,
        }) => ({
          id,
          title,
          customer_id,
          owner_email,
          category,
          amount,
          closesOn: wonAt ? clockIn(target.timezone, new Date(wonAt)).day : (expected_close ?? null),
          revision,
        }),
      ),
    hasMore: next < deals.length,
    next: next < deals.length ? String(next) : null,
  }
}

const findDeals = async (text: string, c: Reading) =>
  toRecords(await c.lean('CrmRecord', ['id'], { query: { kind: 'DEAL' }, text }))
