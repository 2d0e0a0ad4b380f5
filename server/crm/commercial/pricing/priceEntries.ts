import { groupBy } from '#common/core/groupBy.ts'
import type { PriceEntry } from '#common/crm/commercial/pricing/records.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

/** The prices of a version lie in so many parts at most. Whoever looks up one of them in all price books reads one part of each. */
const PARTS = 256

/** In which of them all prices of a product stand. */
const partOf = (product: string) => Buffer.from(product).reduce((sum, byte) => (sum * 31 + byte) % PARTS, 0)

const idOf = (book: string, version: number, part: number) => fixedId(book, `prices ${version}`, String(part))

export async function storeEntries(
  book_id: string,
  version: number,
  entries: readonly PriceEntry[],
  system: Changing['asSystem'],
) {
  const within = await system.get('CrmPriceBook', book_id)
  for (const [part, own] of groupBy(entries, ({ productId }) => String(partOf(productId)))) {
    const id = idOf(book_id, version, Number(part))
    await system.create('CrmPriceEntries', { id, book_id, version, entries: own }, { within })
  }
}

async function readParts(ids: readonly string[], c: Reading) {
  const wanted = [...new Set(ids)]
  return wanted.length ? c.asSystem.list('CrmPriceEntries', { query: { id: wanted }, limit: wanted.length }) : []
}

/** All prices of a version. */
export async function readEntries(book_id: string, version: number, c: Reading) {
  const parts = await readParts(
    Array.from({ length: PARTS }, (_, part) => idOf(book_id, version, part)),
    c,
  )
  return parts.flatMap(({ entries }) => entries)
}

/** Those of some products, each in a version of a price book. */
export async function findEntries<Place extends { book_id: string; version: number; product: string }>(
  places: readonly Place[],
  c: Reading,
) {
  const parts = await readParts(
    places.map(({ book_id, version, product }) => idOf(book_id, version, partOf(product))),
    c,
  )
  const nameOf = (...place: [string, number, string]) => place.join(' ')
  const found = groupBy(
    parts.flatMap(({ book_id, version, entries }) => entries.map(entry => ({ entry, book_id, version }))),
    ({ entry, book_id, version }) => nameOf(book_id, version, entry.productId),
  )
  return places.flatMap(place =>
    (found.get(nameOf(place.book_id, place.version, place.product)) ?? []).map(({ entry }) => ({ place, entry })),
  )
}
