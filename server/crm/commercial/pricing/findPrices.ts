/*
 * Finds what products can be sold for today, out of their own prices and the price books.
 * `findPrices` chooses the books: that of the customer, and those asked for by name or all of
 * them. `readBooks` then takes the version of today in each and looks up its prices, which are put
 * back together per product. Nothing is converted: a book or a product in another currency gives
 * no price.
 */
import type { Day } from '#common/core/days.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { currentPeriod } from '#common/crm/commercial/pricing/currentPeriod.ts'
import type { pricingSources } from '#common/crm/commercial/pricing/functions.ts'
import type { PriceSource, ProductPrices } from '#common/crm/commercial/pricing/priceSources.ts'
import { MOST_PRICE_BOOKS } from '#common/crm/commercial/pricing/records.ts'
import { seesAmounts } from '#common/crm/governance/fieldAccess.ts'
import { isSameProductUnit } from '#common/crm/products/units.ts'
import { fieldHidden, wrongInput } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { readTimeZone } from '#server/core/jobs/forEachRecord.ts'
import { findEntries } from '#server/crm/commercial/pricing/priceEntries.ts'

type Book = RecordOf<'CrmPriceBook'>

/** The day that it is where the workspace works. */
export const workspaceToday = async (c: Pick<Reading, 'queries' | 'caller'>): Promise<Day> =>
  clockIn(await readTimeZone(c.queries, c.caller.workspace), new Date()).day

/**
 * What products cost today. `books` reads those that somebody has chosen: as `c.asSystem` it also finds what a colleague has chosen from a
 * book that the caller can not open.
 */
export async function findPrices(
  { customer_id, currency, products, withAllBooks }: InputOf<typeof pricingSources>,
  c: Reading,
  books: Pick<Reading, 'list'> = c,
): Promise<ProductPrices[]> {
  // Comes before all reading, so that a caller without sight of amounts learns nothing, not even
  // which products exist.
  if (!seesAmounts(c.caller)) throw fieldHidden()
  if (withAllBooks && products.length > 1) throw wrongInput('All price books are read for one product at a time.')
  // A product can stand on several lines with another book on each, so products and books are
  // gathered apart, each once. `readBooks` pairs them again.
  const ids = [...new Set(products.map(({ id }) => id))]
  const chosen = [...new Set(products.flatMap(({ book_id }) => book_id ?? []))]
  // Holds for chosen books as well: one that was archived since, or has another currency, silently
  // drops out.
  const standing = { currency, archived: false }
  const [today, found, assigned, others] = await Promise.all([
    workspaceToday(c),
    c.list('CrmProduct', { query: { id: ids }, limit: ids.length }),
    customer_id ? findAssigned(customer_id, currency, c) : undefined,
    withAllBooks || chosen.length
      ? books.list('CrmPriceBook', {
          query: withAllBooks ? standing : { ...standing, id: chosen },
          sort: 'name',
          limit: MOST_PRICE_BOOKS,
        })
      : [],
  ])
  // The assigned book may be among the others too, and would then give its prices twice. The
  // object from `findAssigned` is the one to keep, as `isAssigned` compares objects and not ids.
  const wanted = [...(assigned ? [assigned] : []), ...others.filter(({ id }) => id !== assigned?.id)]
  const entries = await readBooks(wanted, { products, today, isAssigned: book => book === assigned, withAllBooks }, c)
  // The result follows `found`, not the order of the input, and has no entry for a product that
  // the caller's own reading did not return.
  return found.map(({ id, name, code, kind, unit, quantityDecimals, unitConversions, archived, ...product }) => {
    // A price per box says nothing about a product now sold by the kilogram, so entries in another
    // unit are dropped.
    const own = entries.filter(entry => entry.productId === id && isSameProductUnit(entry.unit, unit))
    // The product's own price holds for any quantity and brings no discount or tax.
    const catalogue: PriceSource = {
      sourceKind: 'DEFAULT_PRODUCT',
      minQuantity: '0',
      maxQuantity: null,
      unitPrice: product.unitPrice,
      discountBps: 0,
      taxBps: 0,
    }
    const ofBooks = own.map(({ productId: _product, unit: _unit, ...source }) => source)
    // The customer's book comes first, then the product's own price, then other books. An archived
    // product stays in the result, with no sources.
    return {
      product: { id, name, code, kind, unit, quantityDecimals, unitConversions, archived },
      sources: archived
        ? []
        : [
            ...ofBooks.filter(source => source.isAssigned),
            ...(product.currency === currency ? [catalogue] : []),
            ...ofBooks.filter(source => !source.isAssigned),
          ],
    }
  })
}

/** The book of a customer whom the caller may see: its prices are for them, whoever may open it. */
async function findAssigned(customer_id: string, currency: string, c: Reading) {
  // The customer is read with the caller's access and the assignment as the system. Both must be
  // there, or an assignment would show for a customer whom the caller can not see.
  const [[customer], [assignment]] = await Promise.all([
    c.list('CrmCustomer', { query: { id: customer_id }, limit: 1 }),
    c.asSystem.list('CrmPriceAssignment', { query: { customer_id, currency, retired: false }, limit: 1 }),
  ])
  if (!customer || !assignment) return
  const [book] = await c.asSystem.list('CrmPriceBook', { query: { id: assignment.book_id, archived: false } })
  return book
}

interface Wanted extends Pick<InputOf<typeof pricingSources>, 'products' | 'withAllBooks'> {
  today: Day
  isAssigned: (book: Book) => boolean
}

async function readBooks(books: readonly Book[], { products, today, isAssigned, withAllBooks }: Wanted, c: Reading) {
  const places = books.flatMap(book => {
    // A book without a version for today gives no prices at all, not those of an earlier one.
    const version = currentPeriod(book, today)?.version
    if (!version) return []
    // With product P from book A and Q from book B, A is searched for P alone and B for Q alone,
    // while the assigned book is searched for both.
    const priced = products.filter(({ book_id }) => withAllBooks || book_id === book.id || isAssigned(book))
    // The same product on two lines must make one place, as `findEntries` returns the prices once
    // per place.
    return [...new Set(priced.map(({ id }) => id))].map(product => ({ book, book_id: book.id, version, product }))
  })
  return (await findEntries(places, c)).map(({ place: { book, version }, entry }) => ({
    ...entry,
    sourceKind: 'PRICE_BOOK' as const,
    book: { id: book.id, name: book.name, version },
    ...(isAssigned(book) && { isAssigned: true }),
  }))
}
