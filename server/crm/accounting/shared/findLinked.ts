import { groupBy } from '#common/core/groupBy.ts'
import type { Reading } from '#server/core/feature.ts'

/** A record has no more to do with accounting than this. */
export const MOST_LINKS = 500

/**
 * What some deals, tickets or quotations have to do with accounting, by the ids of the records that the caller reads: invoices, payments
 * and the like, as far as they may read these too. One may belong to several records: sums count it once.
 */
export async function findLinked(record_ids: readonly string[], c: Pick<Reading, 'asSystem' | 'list'>) {
  const links = await c.asSystem.list('CrmAccountingLink', {
    query: { record_id: [...record_ids], retired: false },
    limit: MOST_LINKS * record_ids.length,
  })
  const recordsOf = groupBy(links, ({ resource_id }) => resource_id)
  const ids = [...recordsOf.keys()]
  const resources = ids.length ? await c.list('CrmAccountingResource', { query: { id: ids }, limit: ids.length }) : []
  return resources.map(resource => ({
    resource,
    record_ids: recordsOf.get(resource.id)!.map(({ record_id }) => record_id),
  }))
}
