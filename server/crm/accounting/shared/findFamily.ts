import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'

type Quote = RecordOf<'CrmRecord'>

/** A quotation, the one that it amends, and so on until the first. */
export async function findOriginals(quote: Quote, inside: Pick<Reading, 'list'>) {
  const originals = new Map([[quote.id, quote]])
  for (let last = quote; last.amends_id && !originals.has(last.amends_id); originals.set(last.id, last)) {
    const [original] = await inside.list('CrmRecord', { query: { kind: 'QUOTE', id: last.amends_id } })
    if (!original) break
    last = original
  }
  return [...originals.values()]
}

/** A quotation with all that change it or that it changes, the first one first. */
export async function findFamily(quote: Quote, inside: Pick<Reading, 'list'>) {
  const first = (await findOriginals(quote, inside)).at(-1)!
  const family = new Map([[first.id, first]])
  for (let last = [first]; last.length;) {
    const query = { kind: 'QUOTE' as const, amends_id: last.map(({ id }) => id) }
    const found = await inside.list('CrmRecord', { query, sort: 'created_date' })
    last = found.filter(({ id }) => !family.has(id))
    for (const each of last) family.set(each.id, each)
  }
  return [...family.values()]
}
