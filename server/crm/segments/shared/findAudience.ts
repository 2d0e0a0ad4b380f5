import { MOST_EVALUATED, type SegmentDefinition, type SegmentRecordCondition } from '#common/crm/segments/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { readTimeZone } from '#server/core/jobs/forEachRecord.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { openRecordSearch } from '#server/crm/records/shared/openRecordSearch.ts'
import { checkAsked } from '#server/crm/segments/checkAsked.ts'
import { meetConditions } from '#server/crm/segments/meetConditions.ts'
import { narrowByOwnFields } from '#server/crm/segments/narrowByOwnFields.ts'
import { narrowSearch } from '#server/crm/segments/narrowSearch.ts'

export interface Audience {
  /** The customers, in no order that means something. */
  ids: string[]
  /** False if there were too many customers to look at all of them. */
  isComplete: boolean
}

/**
 * The customers who belong to a segment today, as far as the caller may read them and their records: campaigns and exports ask here too.
 * It refuses whoever may not see one of the fields that the segment asks for.
 *
 *     const { ids } = await findAudience(segment.definition, c)
 */
export async function findAudience(
  { customers, records }: SegmentDefinition,
  c: Reading,
  most = MOST_EVALUATED,
): Promise<Audience> {
  checkAsked({ customers, records }, c.caller)
  const timeZone = await readTimeZone(c.queries, c.caller.workspace)
  const active = { query: { archived_at: null, canonical_id: null }, ...narrowSearch(customers, c.caller.email) }
  let found = toRecords(await c.lean('CrmCustomer', ['id'], active)).map(({ id }) => id)
  const findHolders = records.length ? await openHolders(c, timeZone) : undefined
  // One after the other: nobody takes the whole database with a hundred of these.
  for (const condition of records) {
    if (!found.length) break
    const holders = await findHolders!(condition)
    found = found.filter(id => holders.has(id))
  }
  if (found.length > most) found = await narrowByOwnFields(customers, found, timeZone, c)
  const isComplete = found.length <= most
  // Each page begins with the same ones.
  const ids = isComplete ? found : found.toSorted().slice(0, most)
  const asksMore = !!customers?.conditions.length && ids.length > 0
  return { ids: asksMore ? await meetConditions(customers, ids, timeZone, c) : ids, isComplete }
}

/** Finds out which customers have a record that fits, by their ids. */
async function openHolders(c: Reading, timeZone: string) {
  const searchFor = await openRecordSearch(c, timeZone)
  // What belongs to one of their profiles counts for the customer.
  const joined = { where: [{ field: 'canonical_id' as const, texts: [''], isNot: true as const }] }
  const others = toRecords(await c.lean('CrmCustomer', ['id', 'canonical_id'], joined))
  const canonical = new Map(others.map(({ id, canonical_id }) => [id, canonical_id!]))
  return async ({ kind, filters }: SegmentRecordCondition) => {
    const { archived, ...others } = filters
    const { query, ...search } = searchFor(kind, others)
    // Lists show the archive instead of the others. Here it comes along: somebody has bought something also if that was long ago.
    const all = { ...search, query: { ...query, archived_at: archived ? undefined : null } }
    // Of fifty thousand records this is several times as fast as to have the database group them.
    const records = await c.lean('CrmRecord', ['customer_id'], all)
    return new Set(toRecords(records).map(({ customer_id }) => canonical.get(customer_id) ?? customer_id))
  }
}
