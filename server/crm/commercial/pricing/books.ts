import type { InputOf } from '#common/core/functions.ts'
import { byQuantity } from '#common/crm/commercial/pricing/faultOfBands.ts'
import type * as functions from '#common/crm/commercial/pricing/functions.ts'
import { MOST_PRICE_BOOKS } from '#common/crm/commercial/pricing/records.ts'
import { fieldHidden } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { hidesPrices } from '#server/crm/commercial/pricing/findPrices.ts'
import { readEntries } from '#server/crm/commercial/pricing/priceEntries.ts'
import { checkOwner } from '#server/crm/foundation/shared/access/checkOwner.ts'
import { checkSharing } from '#server/crm/foundation/shared/access/checkSharing.ts'

export async function readBookEntries({ book_id, version }: InputOf<typeof functions.bookEntries>, c: Reading) {
  if (hidesPrices(c.caller)) throw fieldHidden()
  const entries = await readEntries(book_id, version, c)
  const ids = [...new Set(entries.map(({ productId }) => productId))]
  const products = ids.length
    ? await c.list('CrmProduct', { query: { id: ids }, projection: 'row', limit: ids.length })
    : []
  const known = new Map(products.map(product => [product.id, product]))
  const { compare } = new Intl.Collator('und')
  return entries
    .map(entry => {
      const { name = '', code = '', unit, archived = true } = known.get(entry.productId) ?? {}
      return { ...entry, productName: name, productCode: code, hasEnded: archived || unit !== entry.unit }
    })
    .toSorted(
      (one, other) =>
        compare(one.productName, other.productName) ||
        compare(one.productId, other.productId) ||
        byQuantity(one, other),
    )
}

export async function countBookCustomers(_: object, c: Reading) {
  const [books, counts] = await Promise.all([
    c.list('CrmPriceBook', { limit: MOST_PRICE_BOOKS }),
    c.asSystem.count('CrmPriceAssignment', 'book_id', { query: { retired: false } }),
  ])
  return Object.fromEntries(books.map(({ id }) => [id, counts[id] ?? 0]))
}

export async function handOnBook({ book_id, revision, ...next }: InputOf<typeof functions.bookOwner>, c: Changing) {
  await c.asSystem.update('CrmPriceBook', book_id, book => checkOwner(c, book, next), revision)
  return {}
}

export async function shareBook({ book_id, revision, ...next }: InputOf<typeof functions.bookAccess>, c: Changing) {
  await c.asSystem.update('CrmPriceBook', book_id, book => checkSharing(c, book, next), revision)
  return {}
}
