import type { InputOf } from '#common/core/functions.ts'
import type { Page } from '#common/core/search.ts'
import type { getCrmActivity } from '#common/crm/records/page/functions.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { findProfiles } from '#server/crm/customers/shared/findProfiles.ts'
import { offeredActivities, type TimelinePart } from '#server/crm/records/shared/offerActivity.ts'

/** More than anybody has with one customer. */
const MOST_RECORDS = 5000

/**
 * A place in a timeline: an instant, and how many events of it were shown. What happens together, as when a lead becomes a deal,
 * neither gets lost between two pages nor shows twice.
 */
function readPlace(after: string | null | undefined) {
  if (!after) return { until: null, shown: 0 }
  const [until = '', count] = after.split(' ')
  const shown = Number(count)
  if (Number.isNaN(Date.parse(until)) || !(shown > 0 && shown <= MOST_RECORDS))
    throw wrongInput('This is no place in a timeline.')
  return { until, shown }
}

const compare = (one: string, other: string) => Number(one > other) - Number(one < other)

export async function readActivity(
  { record_id, customer_id, after, limit = 30 }: InputOf<typeof getCrmActivity>,
  c: Reading,
): Promise<Page<CrmActivityEvent>> {
  if (!record_id && !customer_id) throw wrongInput('This says not whose timeline is meant.')
  const { until, shown } = readPlace(after)
  const customers = customer_id ? await findProfiles(customer_id, c) : []
  const all = { projection: 'row', limit: MOST_RECORDS }
  const record = record_id && (await c.get('CrmRecord', record_id))
  // What was offered for a deal has happened with that too.
  const offers = { kind: 'QUOTE', deal_id: record_id } as const
  const records = record
    ? [record, ...(record.kind === 'DEAL' ? await c.list('CrmRecord', { query: offers, ...all }) : [])]
    : await c.list('CrmRecord', { query: { customer_id: customers.map(({ id }) => id) }, ...all })
  const count = shown + limit + 1
  const where = until ? [{ field: 'created_date' as const, texts: ['', until], isRange: true as const }] : []
  const newest = { where, sort: '-created_date' as const, limit: count }
  const part: TimelinePart = { records, customers, until, limit: count, newest }
  const told = await Promise.all(
    offeredActivities.map(async source => (await source.read(part, c)).map(event => ({ source, event }))),
  )
  const rest = told
    .flat()
    .filter(({ event }) => !until || event.created_date <= until)
    .toSorted(
      ({ event: one }, { event: other }) => compare(other.created_date, one.created_date) || compare(one.id, other.id),
    )
    .slice(shown)
  const page = rest.slice(0, limit)
  await Promise.all(
    offeredActivities.map(async source => {
      const own = page.filter(each => each.source === source).map(({ event }) => event)
      if (own.length) await source.complete?.(own, part, c)
    }),
  )
  const named = new Map(records.map(({ id, kind, title }) => [id, { id, kind, title }]))
  const rows = page.map(
    ({ event: { about, ...event } }) => ({ ...event, record: named.get(about) }) as CrmActivityEvent,
  )
  const last = rows.at(-1)?.created_date
  const ofLast = rows.filter(({ created_date }) => created_date === last).length + (last === until ? shown : 0)
  const hasMore = rest.length > limit
  return { rows, hasMore, next: hasMore ? `${last} ${ofLast}` : null }
}
