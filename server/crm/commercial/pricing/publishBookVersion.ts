/*
 * Publishes a new version of a price book. `publish` first checks the caller, the period, the book
 * and its entries, then brings the entries to one form and compares them with the last version,
 * and writes only after that. The book is saved first, as its prices are stored under the version
 * number that comes back. The periods of earlier versions are thinned out on the way, so that the
 * book lists just those that can still matter.
 */
import { addDays, type Day } from '#common/core/days.ts'
import { trimDecimal } from '#common/core/decimals.ts'
import type { InputOf } from '#common/core/functions.ts'
import { byQuantity, faultOfBands } from '#common/crm/commercial/pricing/faultOfBands.ts'
import type { publishBookVersion } from '#common/crm/commercial/pricing/functions.ts'
import {
  type BookPeriod,
  MOST_BOOK_VERSIONS,
  MOST_PRICE_BANDS,
  type PriceEntry,
} from '#common/crm/commercial/pricing/records.ts'
import { seesAmounts } from '#common/crm/governance/fieldAccess.ts'
import { isSameProductUnit } from '#common/crm/products/units.ts'
import { fieldHidden, notFound } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import {
  bandEmpty,
  bandsOverlap,
  bookArchived,
  bookFull,
  noSuchPeriod,
  productEnded,
  samePrices,
  tooManyBands,
} from '#server/crm/commercial/pricing/errors.ts'
import { workspaceToday } from '#server/crm/commercial/pricing/findPrices.ts'
import { storeEntries } from '#server/crm/commercial/pricing/priceEntries.ts'
import type { definition } from '#server/crm/configuration/shared/definition.ts'

type Save = ReturnType<typeof definition<'CrmPriceBook'>>['save']

export async function publish(
  { book_id, revision, effectiveFrom, effectiveUntil, entries: typed }: InputOf<typeof publishBookVersion>,
  c: Changing,
  save: Save,
) {
  if (!seesAmounts(c.caller)) throw fieldHidden()
  // Both days belong to the period, so a version may begin and end on the same day; null means no
  // end.
  if (effectiveUntil && effectiveUntil < effectiveFrom) throw noSuchPeriod()
  const book = await c.get('CrmPriceBook', book_id)
  if (book.archived) throw bookArchived(book.name)
  if (book.version >= MOST_BOOK_VERSIONS) throw bookFull(MOST_BOOK_VERSIONS)
  await checkEntries(typed, c)

  // The hash is taken from this list, so neither the order of typing nor the way a number is
  // written may show in it.
  const entries = typed
    .map(tidy)
    .toSorted((one, other) => compare(one.productId, other.productId) || byQuantity(one, other))
  const content = { effectiveFrom, effectiveUntil, entry_count: entries.length, entry_hash: hashOfReview(entries) }
  const [last] = await c.list('CrmPriceBookVersion', {
    query: { definition_id: book_id, version: book.version },
    limit: 1,
  })
  // Dates count as well as prices: the same prices for another period do make a version. The first
  // version has nothing to be compared with.
  if (book.version && Object.entries(content).every(([name, value]) => last?.[name as keyof typeof last] === value))
    throw samePrices()

  // The number is needed before `save` returns it, since `periods` goes along in the same call. It
  // has to equal `saved.version`, as `findPrices` looks up prices by the number in the period.
  const version = book.version + 1
  const period = { version, effectiveFrom, effectiveUntil }
  const periods = [...stillOpen(book.periods, period, await workspaceToday(c)), period]
  const saved = await save({ id: book_id, revision, name: book.name, publish: true, ...content }, c, { periods })
  await storeEntries(book_id, saved.version, entries, c.asSystem)
  return saved
}

/**
 * Compares by character code and not by the rules of a language, so that the order, and with it
 * the hash, is the same on every machine.
 */
const compare = (one: string, other: string) => Number(one > other) - Number(one < other)

/** The same price is the same text, however somebody has written it. */
const tidy = ({ minQuantity, maxQuantity, unitPrice, ...entry }: PriceEntry): PriceEntry => ({
  ...entry,
  minQuantity: trimDecimal(minQuantity),
  maxQuantity: maxQuantity && trimDecimal(maxQuantity),
  unitPrice: trimDecimal(unitPrice),
})

async function checkEntries(entries: readonly PriceEntry[], c: Changing) {
  // One product may have several quantity bands, each an entry of its own, but is read once.
  const ids = [...new Set(entries.map(({ productId }) => productId))]
  const products = ids.length
    ? await c.list('CrmProduct', { query: { id: ids }, projection: 'row', limit: ids.length })
    : []
  const known = new Map(products.map(product => [product.id, product]))
  // Runs before the bands are looked at, and stops at the first product that is missing, archived
  // or in another unit.
  for (const { productId, unit } of entries) {
    const product = known.get(productId)
    if (!product) throw notFound()
    if (product.archived || !isSameProductUnit(product.unit, unit)) throw productEnded(product.name)
  }
  const fault = faultOfBands(entries)
  if (!fault) return
  // The loop above has thrown for any entry without a product, so the name is there.
  const { name } = known.get(fault.productId)!
  if (fault.kind === 'MANY') throw tooManyBands(name, MOST_PRICE_BANDS)
  throw (fault.kind === 'EMPTY' ? bandEmpty : bandsOverlap)(name, fault.at)
}

/** The earlier versions that can still hold on some day. Yesterday counts, as a workspace can move to another time zone. */
function stillOpen(periods: readonly BookPeriod[], next: BookPeriod, today: Day) {
  const first = addDays(today, -1)
  return periods.filter(({ effectiveFrom, effectiveUntil }) => {
    if (effectiveUntil && effectiveUntil < first) return false
    // Days that are over do not count. Say today is 10 June, so `first` is 9 June, and an old
    // version has no end. A new one without end from 9 June covers it, and the old one goes. From
    // 10 June it stays, as 9 June is still its own; it also stays if the new one ends on 30 June.
    const begins = effectiveFrom > first ? effectiveFrom : first
    const isCovered =
      next.effectiveFrom <= begins &&
      (!next.effectiveUntil || (!!effectiveUntil && effectiveUntil <= next.effectiveUntil))
    return !isCovered
  })
}
