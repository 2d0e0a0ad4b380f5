import type { InputOf } from '#common/core/functions.ts'
import type { Stored } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'
import type { CrmActivityEvent, getCrmActivity } from '#common/crm/records/page/functions.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { listOpenLinks } from '#server/crm/links/shared/openLinks.ts'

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

/** Of these it is told what a record began with. */
const firstFields = [
  'title',
  'name',
  'status',
  'stage_id',
  'amount',
  'currency',
  'priority',
  'queue_id',
  'owner_email',
  'team_id',
] as const

const compare = (one: string, other: string) => Number(one > other) - Number(one < other)

export async function readActivity(
  { record_id, customer_id, after, limit = 30 }: InputOf<typeof getCrmActivity>,
  c: Reading,
): Promise<Page<CrmActivityEvent>> {
  if (!record_id && !customer_id) throw wrongInput('This says not whose timeline is meant.')
  const { until, shown } = readPlace(after)
  const customers = customer_id ? [await c.get('CrmCustomer', customer_id)] : []
  const all = { projection: 'row', limit: MOST_RECORDS }
  const record = record_id && (await c.get('CrmRecord', record_id))
  // What was offered for a deal has happened with that too.
  const offers = { kind: 'QUOTE', deal_id: record_id } as const
  const records = record
    ? [record, ...(record.kind === 'DEAL' ? await c.list('CrmRecord', { query: offers, ...all }) : [])]
    : await c.list('CrmRecord', { query: { customer_id }, ...all })
  const ids = records.map(({ id }) => id)
  const part = { until, limit: shown + limit + 1 }
  const [changes, customerChanges, links, notes] = await Promise.all([
    c.histories('CrmRecord', { query: { id: ids }, ...part }),
    c.histories('CrmCustomer', { query: { id: customers.map(({ id }) => id) }, ...part }),
    listOpenLinks({ record_id: ids, withPast: true, ...part }, c),
    c.list('CrmNote', {
      query: { record_id: ids },
      where: until ? [{ field: 'created_date', texts: ['', until], isRange: true }] : [],
      limit: part.limit,
    }),
  ])

  const named = new Map(records.map(({ id, kind, title }) => [id, { id, kind, title }]))
  type Event = Pick<Stored, 'id' | 'created_date' | 'created_by'>
  const happened = ({ id, created_date, created_by }: Event, about: string, what: Pick<CrmActivityEvent, 'kind'>) => ({
    id,
    created_date,
    created_by,
    record: named.get(about),
    ...what,
  })
  const events: CrmActivityEvent[] = [
    ...[...records, ...customers].map(each => happened(each, each.id, { kind: 'CREATED' })),
    ...[...changes, ...customerChanges].map(({ changed, ...each }) => ({
      ...happened(each, each.record_id, { kind: 'UPDATED' }),
      changed,
    })),
    ...links.map(({ link, resource }) => ({
      ...happened(link, link.record_id, { kind: link.past === 'REMOVED' ? 'RESOURCE_UNLINKED' : 'RESOURCE_LINKED' }),
      resource,
    })),
    ...notes.map(({ body, ...each }) => ({ ...happened(each, each.record_id, { kind: 'NOTE_ADDED' }), body })),
  ]
  const rest = events
    .filter(({ created_date }) => !until || created_date <= until)
    .toSorted((one, other) => compare(other.created_date, one.created_date) || compare(one.id, other.id))
    .slice(shown)
  const rows = rest.slice(0, limit)
  const last = rows.at(-1)?.created_date
  const ofLast = rows.filter(({ created_date }) => created_date === last).length + (last === until ? shown : 0)
  const hasMore = rest.length > limit
  const created = rows.filter(({ kind }) => kind === 'CREATED')
  if (created.length) {
    const query = { id: created.map(({ id }) => id) }
    const begun = await Promise.all([c.beginnings('CrmRecord', { query }), c.beginnings('CrmCustomer', { query })])
    const now = new Map([...records, ...customers].map(each => [each.id, each]))
    for (const event of created) {
      const first: Record<string, unknown> = Object.assign({}, now.get(event.id), ...begun.map(of => of.get(event.id)))
      if (!Number(first.amount)) first.amount = first.currency = null
      const filled = firstFields.filter(field => first[field] != null)
      event.changed = Object.fromEntries(filled.map(field => [field, { from: null, to: first[field] }]))
    }
  }
  return { rows, hasMore, next: hasMore ? `${last} ${ofLast}` : null }
}
