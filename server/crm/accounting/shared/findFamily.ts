import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'

/** A quotation with all that change it or that it changes, the first one first. */
export async function findFamily(quote: RecordOf<'CrmRecord'>, inside: Pick<Reading, 'list'>) {
  const find = (query: { id: string } | { amends_id: string[] }) =>
    inside.list('CrmRecord', { query: { kind: 'QUOTE', ...query }, sort: 'created_date' })
  let first = quote
  for (const seen = new Set([quote.id]); first.amends_id && !seen.has(first.amends_id); seen.add(first.id)) {
    const [original] = await find({ id: first.amends_id })
    if (!original) break
    first = original
  }
  const family = new Map([[first.id, first]])
  for (let last = [first]; last.length;) {
    const found = await find({ amends_id: last.map(({ id }) => id) })
    last = found.filter(({ id }) => !family.has(id))
    for (const each of last) family.set(each.id, each)
  }
  return [...family.values()]
}
