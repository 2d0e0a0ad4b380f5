import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { byQuantity } from '#common/crm/commercial/pricing/faultOfBands.ts'
import type * as functions from '#common/crm/commercial/pricing/functions.ts'
import { MOST_PRICE_BOOKS } from '#common/crm/commercial/pricing/records.ts'
import { seesAmounts } from '#common/crm/governance/fieldAccess.ts'
import { isSameProductUnit } from '#common/crm/products/units.ts'
import { fieldHidden } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { textIn } from '#server/crm/commercial/pricing/copy.ts'
import { readEntries } from '#server/crm/commercial/pricing/priceEntries.ts'
import { checkOwner } from '#server/crm/foundation/shared/access/checkOwner.ts'
import { checkSharing } from '#server/crm/foundation/shared/access/checkSharing.ts'
import { tellOfAccess } from '#server/crm/foundation/shared/access/tellOfAccess.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

export async function readBookEntries({ book_id, version }: InputOf<typeof functions.bookEntries>, c: Reading) {
  if (!seesAmounts(c.caller)) throw fieldHidden()
  const entries = await readEntries(book_id, version, c)
  const ids = [...new Set(entries.map(({ productId }) => productId))]
  const products = ids.length
    ? await c.list('CrmProduct', { query: { id: ids }, projection: 'row', limit: ids.length })
    : []
  const known = new Map(products.map(product => [product.id, product]))
  const { compare } = new Intl.Collator('und')
  return entries
    .map(entry => {
      const { name = '', code = '', unit = '', archived = true } = known.get(entry.productId) ?? {}
      return {
        ...entry,
        productName: name,
        productCode: code,
        hasEnded: archived || !isSameProductUnit(unit, entry.unit),
      }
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

/** More customers than a price book has. */
const MOST_CUSTOMERS = 20_000

export async function reviewVersion({ book_id }: InputOf<typeof functions.reviewBookVersion>, c: Reading) {
  const query = { book_id, retired: false }
  const assigned = await c.asSystem.list('CrmPriceAssignment', { query, limit: MOST_CUSTOMERS })
  if (!assigned.length) return { drafts: 0 }
  const customer_id = assigned.map(each => each.customer_id)
  const [all] = await c.asSystem.group('CrmRecord', {
    query: { kind: 'QUOTE', status: 'DRAFT', archived_at: null, currency: assigned[0]!.currency, customer_id },
  })
  return { drafts: all?.count ?? 0 }
}

export async function handOnBook({ book_id, revision, ...next }: InputOf<typeof functions.bookOwner>, c: Changing) {
  const before = await c.get('CrmPriceBook', book_id)
  const book = await c.asSystem.update('CrmPriceBook', book_id, book => checkOwner(c, book, next), revision)
  if (book.owner_email !== before.owner_email) await tellOfBook(c, book, { owners: [book.owner_email] })
  return {}
}

export async function shareBook({ book_id, revision, ...next }: InputOf<typeof functions.bookAccess>, c: Changing) {
  const before = await c.get('CrmPriceBook', book_id)
  const book = await c.asSystem.update('CrmPriceBook', book_id, book => checkSharing(c, book, next), revision)
  const known = namedIn(before)
  await tellOfBook(c, book, { guests: namedIn(book).filter(email => !known.includes(email)) })
  return {}
}

const namedIn = ({ reader_emails = [], editor_emails = [] }: RecordOf<'CrmPriceBook'>) => [
  ...reader_emails,
  ...editor_emails,
]

const tellOfBook = (
  c: Changing,
  { id, name, workspace_id }: RecordOf<'CrmPriceBook'>,
  people: { owners?: string[]; guests?: string[] },
) =>
  tellOfAccess(
    c,
    { author: c.caller.email, ...people },
    {
      name,
      title: inEachLanguage(language => textIn(language)('Price book')),
      url: `/CRM?section=pricing&record=${id}`,
      workspace: workspace_id ?? undefined,
      group: `CrmPriceBook ${id}`,
    },
  )
