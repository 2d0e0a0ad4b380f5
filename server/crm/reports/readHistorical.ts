import { betweenDays } from '#common/core/betweenDays.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import { closedFields } from '#common/crm/governance/fieldAccess.ts'
import { CAMPAIGN_OUTCOMES, type CampaignOutcome } from '#common/crm/messaging/campaigns/records.ts'
import { OVER_STATUSES } from '#common/crm/records/recordLabels.ts'
import type {
  CountedRecord,
  HistoricalFamily,
  HistoricalGroup,
  HistoricalPart,
  HistoricalQuery,
  HistoricalRow,
} from '#common/crm/reports/historical.ts'
import { ROUTES } from '#common/crm/reports/historical.ts'
import { notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { readFirstWins } from '#server/crm/forecasts/shared/readFirstWins.ts'
import { countCampaignOutcomes, findCampaignCustomers } from '#server/crm/messaging/shared/campaignOutcomes.ts'
import {
  countFurthest,
  countWins,
  findFurthest,
  findStays,
  findWins,
  measureStays,
  type Way,
} from '#server/crm/reports/queries.ts'

/** What somebody asks about, of which kind that is, and the way that such records go. */
interface Asked {
  ids: string[]
  way: Way
  names: ReadonlyMap<string, string>
}

async function findAsked(
  { recordKind: kind, pipeline_id, from, until, timeZone }: HistoricalQuery,
  c: Reading,
): Promise<Asked> {
  const where = betweenDays({ dateField: 'created_date', from, until }, timeZone)
  const query = { kind, ...(kind === 'DEAL' && { pipeline_id }) }
  const ids = toRecords(await c.lean('CrmRecord', ['id'], { query, where })).map(({ id }) => id)
  if (kind !== 'DEAL') {
    const { way, lost } = ROUTES[kind]
    return { ids, way: { field: 'status', values: way, lost, successors: {} }, names: new Map() }
  }
  const { stages, former_stages = [] } = await c.get('CrmPipeline', pipeline_id ?? '')
  const values = stages.flatMap(({ id, category }) => (category === 'LOST' ? [] : id))
  const names = new Map(stages.map(({ id, name }) => [id, name]))
  // The one that has got its deals can have been taken away too: those stand there the newest first.
  const successors: Record<string, string> = {}
  for (const { id, successor_id: next } of former_stages) if (next) successors[id] = successors[next] ?? next
  return { ids, way: { field: 'stage_id', values, lost: ['LOST'], successors }, names }
}

const nameOf = ({ names }: Asked, key: string) => (names.has(key) ? { name: names.get(key) } : {})

async function readFunnel(query: HistoricalQuery, c: Reading): Promise<HistoricalRow[]> {
  const asked = await findAsked(query, c)
  const counts = await countFurthest(c.queries, asked.ids, asked.way)
  const of = (place: number | null, isLost: boolean) =>
    counts.find(each => each.place === place && each.is_lost === isLost)?.count ?? 0
  const rows = asked.way.values.map((key, at) => ({
    key,
    ...nameOf(asked, key),
    values: { count: of(at + 1, false), lost: of(at + 1, true) },
  }))
  const nowhere = { count: of(null, false), lost: of(null, true) }
  return nowhere.count || nowhere.lost ? [...rows, { key: '', values: nowhere }] : rows
}

/** What is over stands at its last place for ever: only what people still work on grows older. */
async function findStages(query: HistoricalQuery, c: Reading) {
  const asked = await findAsked(query, c)
  const pipeline = query.recordKind === 'DEAL' ? await c.get('CrmPipeline', query.pipeline_id ?? '') : undefined
  const over: readonly string[] =
    pipeline?.stages.flatMap(({ id, category }) => (category === 'OPEN' ? [] : id)) ?? OVER_STATUSES
  const values = asked.way.values.filter(value => !over.includes(value))
  return { ...asked, way: { ...asked.way, values } }
}

async function readStageAging(query: HistoricalQuery, c: Reading): Promise<HistoricalRow[]> {
  const asked = await findStages(query, c)
  const stays = await measureStays(c.queries, asked.ids, asked.way)
  return asked.way.values.map(key => {
    const { count = 0, median, longest } = stays.find(({ value }) => value === key) ?? {}
    return { key, ...nameOf(asked, key), values: { count, median, longest } }
  })
}

type Goal = 'response' | 'resolution'

/** What has become of the goals of each ticket, by queue. */
async function readGoals({ from, until, timeZone }: HistoricalQuery, c: Reading) {
  const commitments = await c.lean(
    'CrmServiceCommitment',
    ['record_id', 'queue_id', 'goals', 'responded_at', 'response_breached_at', 'ended_at', 'resolution_breached_at'],
    { where: betweenDays({ dateField: 'created_date', from, until }, timeZone) },
  )
  const isClosed = closedFields(c.caller.permissions, 'read').includes('queue_id')
  return toRecords(commitments).flatMap(each => {
    if (!each.queue_id) return [] // of leads
    const outcome = (goal: Goal, isPromised: unknown, isMissed: unknown, isDone: unknown) =>
      isPromised ? [`${goal}_${isMissed ? 'missed' : isDone ? 'kept' : 'running'}` as const] : []
    return {
      record_id: each.record_id,
      key: isClosed ? '' : each.queue_id,
      parts: [
        // What was over without an answer had none in time.
        ...outcome(
          'response',
          each.goals.responseGoalMinutes && (each.responded_at || each.response_breached_at || !each.ended_at),
          each.response_breached_at,
          each.responded_at,
        ),
        ...outcome('resolution', each.goals.resolutionGoalMinutes, each.resolution_breached_at, each.ended_at),
      ],
    }
  })
}

async function readServiceGoals(query: HistoricalQuery, c: Reading): Promise<HistoricalRow[]> {
  const [goals, queues] = await Promise.all([readGoals(query, c), c.list('CrmQueue', { sort: 'name', limit: 500 })])
  const byQueue = new Map<string, HistoricalRow['values']>()
  for (const { key, parts } of goals) {
    const values = byQueue.get(key) ?? {}
    byQueue.set(key, values)
    for (const part of parts) values[part] = (values[part] ?? 0) + 1
  }
  const names = new Map(queues.map(({ id, name }) => [id, name]))
  return [...byQueue].map(([key, values]) => ({ key, name: names.get(key), values }))
}

async function findWonDeals({ months = [], timeZone }: HistoricalQuery, c: Reading) {
  const deals = await c.lean('CrmRecord', ['id'], { query: { kind: 'DEAL', status: 'WON' } })
  const ids = toRecords(deals).map(({ id }) => id)
  const wins = await readFirstWins(ids, c)
  return {
    won: ids.map(id => ({ id, at: wins.get(id) })),
    starts: months.map(day => instantIn(timeZone, day, '00:00')),
  }
}

async function readCohorts(query: HistoricalQuery, c: Reading): Promise<HistoricalRow[]> {
  const { won, starts } = await findWonDeals(query, c)
  const counts = await countWins(c.queries, won, starts)
  return (query.months ?? []).slice(0, -1).map((key, at) => ({
    key,
    values: Object.fromEntries(
      counts.flatMap(({ first, month, count }) => (first === at + 1 ? [[String(month - first), count]] : [])),
    ),
  }))
}

/** What has gone out since, of the campaigns that the caller reads. */
async function findRuns({ from, until, timeZone }: HistoricalQuery, c: Reading, campaign_id?: string) {
  const where = betweenDays({ dateField: 'created_date', from, until }, timeZone)
  const query = { ...(campaign_id && { campaign_id }) }
  const runs = toRecords(await c.lean('CrmCampaignRun', ['id', 'campaign_id', 'launched_at'], { query, where }))
  return runs.filter(({ launched_at }) => launched_at)
}

async function readCampaigns(query: HistoricalQuery, c: Reading): Promise<HistoricalRow[]> {
  const runs = await findRuns(query, c)
  if (!runs.length) return []
  const byCampaign = groupBy(runs, ({ campaign_id }) => campaign_id)
  const [counts, campaigns] = await Promise.all([
    countCampaignOutcomes(runs, c),
    c.list('CrmCampaign', { query: { id: [...byCampaign.keys()] }, sort: 'name', limit: byCampaign.size }),
  ])
  return campaigns.map(({ id, name }) => {
    const own = counts.filter(({ run }) => byCampaign.get(id)!.some(each => each.id === run))
    const sum = (outcome: CampaignOutcome) => own.reduce((all, each) => all + each[outcome], 0)
    return { key: id, name, values: Object.fromEntries(CAMPAIGN_OUTCOMES.map(each => [each, sum(each)])) }
  })
}

const idsOf = (found: readonly { id: string }[]) => found.map(({ id }) => id)

interface Family {
  read: (query: HistoricalQuery, c: Reading) => Promise<HistoricalRow[]>
  /** What its numbers count, and the ids behind one of them. */
  counts: 'CrmRecord' | 'CrmCustomer'
  find: (query: HistoricalQuery, group: HistoricalGroup, c: Reading) => Promise<string[]>
}

const families: Record<HistoricalFamily, Family> = {
  FUNNEL: {
    read: readFunnel,
    counts: 'CrmRecord',
    async find(query, { key, part }, c) {
      const { ids, way } = await findAsked(query, c)
      if (key && !way.values.includes(key)) throw notFound()
      return idsOf(await findFurthest(c.queries, ids, way, way.values.indexOf(key) + 1 || null, part === 'lost'))
    },
  },
  STAGE_AGING: {
    read: readStageAging,
    counts: 'CrmRecord',
    async find(query, { key }, c) {
      const { ids, way } = await findStages(query, c)
      return idsOf(await findStays(c.queries, ids, way, key))
    },
  },
  SERVICE_SLA: {
    read: readServiceGoals,
    counts: 'CrmRecord',
    find: async (query, { key, part }, c) =>
      (await readGoals(query, c)).flatMap(goal =>
        goal.key === key && (goal.parts as HistoricalPart[]).includes(part) ? goal.record_id : [],
      ),
  },
  CAMPAIGN: {
    read: readCampaigns,
    counts: 'CrmCustomer',
    async find(query, { key, part }, c) {
      const outcome = CAMPAIGN_OUTCOMES.find(each => each === part)
      return outcome ? findCampaignCustomers(await findRuns(query, c, key), outcome, c) : []
    },
  },
  RETENTION: {
    read: readCohorts,
    counts: 'CrmCustomer',
    async find(query, { key, part }, c) {
      const { won, starts } = await findWonDeals(query, c)
      const first = (query.months ?? []).indexOf(key) + 1
      return idsOf(await findWins(c.queries, won, starts, first, first + Number(part)))
    },
  },
}

export const readHistorical = async (query: HistoricalQuery, c: Reading) => ({
  rows: await families[query.family].read(query, c),
})

export async function readHistoricalRecords(
  { group, cursor: after, ...query }: HistoricalQuery & { group: HistoricalGroup; cursor?: string },
  c: Reading,
) {
  const { find, counts } = families[query.family]
  const id = await find(query, group, c)
  const search = { query: { id }, sort: '-created_date', limit: 50, after } as const
  if (counts === 'CrmCustomer') {
    const { rows, next } = await c.page('CrmCustomer', search)
    const records = rows.map(({ id, name }): CountedRecord => ({ id, title: name, kind: 'CUSTOMER' }))
    return { records, nextCursor: next }
  }
  const { rows, next }: Page<RecordOf<'CrmRecord'>> = await c.page('CrmRecord', { ...search, projection: 'row' })
  return { records: rows.map(({ id, title, kind }): CountedRecord => ({ id, title, kind })), nextCursor: next }
}
