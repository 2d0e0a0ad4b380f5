import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/commercial/pricing/functions.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { bookArchived, currencyTaken, otherCurrency } from '#server/crm/commercial/pricing/errors.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { checkCustomer } from '#server/crm/records/shared/changeRecord.ts'

/** More currencies than a customer pays in. */
const MOST = 200

/** Whoever reads the customer knows which prices they have, whether they may open the book or not. */
export async function readAssignments({ customer_id }: InputOf<typeof functions.assignments>, c: Reading) {
  const query = { customer_id: await findProfileIds(customer_id, c) }
  const all = await c.asSystem.list('CrmPriceAssignment', { query, sort: 'currency', limit: MOST })
  if (!all.length) return []
  const books = await c.asSystem.list('CrmPriceBook', { query: { id: all.map(({ book_id }) => book_id) }, limit: MOST })
  return Promise.all(
    all.map(async ({ id, customer_id, record_revision: revision, currency, book_id, retired }) => {
      const { name = '', archived = true } = books.find(book => book.id === book_id) ?? {}
      return {
        id,
        customer_id,
        revision,
        currency,
        retired,
        book: { id: book_id, name },
        reviewRequired: archived,
        canOpen: await c.holds('CrmPriceBook', book_id, 'VIEW'),
        canManage:
          (await c.holds('CrmCustomer', customer_id, 'EDIT')) && (await c.holds('CrmPriceBook', book_id, 'EDIT')),
      }
    }),
  )
}

/** One that the caller may change, as they edit its book too. */
async function findOwn(customer_id: string, assignment_id: string, c: Changing) {
  const [own] = await c.asSystem.list('CrmPriceAssignment', { query: { id: assignment_id, customer_id }, limit: 1 })
  if (!own) throw notFound()
  await c.check('CrmPriceBook', own.book_id, 'EDIT')
  return own
}

/** A customer has one price book for a currency. */
async function checkCurrency(customer_id: string, currency: string, own: string | undefined, c: Changing) {
  const all = await c.asSystem.list('CrmPriceAssignment', { query: { customer_id, currency, retired: false } })
  const other = all.find(({ id }) => id !== own)
  if (other) throw currencyTaken((await c.asSystem.get('CrmPriceBook', other.book_id)).name, currency)
}

export async function assign(
  { customer_id, assignment_id, revision, book_id }: InputOf<typeof functions.saveAssignment>,
  c: Changing,
) {
  await waitForTurn(c.queries, `prices of ${customer_id}`)
  await checkCustomer(customer_id, c)
  await c.check('CrmPriceBook', book_id, 'EDIT')
  const { name, currency, archived } = await c.get('CrmPriceBook', book_id)
  if (archived) throw bookArchived(name)
  const before = assignment_id ? await findOwn(customer_id, assignment_id, c) : undefined
  // Its customer would pay other prices in the first currency, and nobody would have said so.
  if (before && before.currency !== currency) throw otherCurrency(name, before.currency)
  await checkCurrency(customer_id, currency, before?.id, c)
  const next = { customer_id, currency, book_id, retired: false }
  const { id } = before
    ? await c.asSystem.update('CrmPriceAssignment', before.id, next, revision)
    : await c.asSystem.create('CrmPriceAssignment', next)
  await tell(customer_id, [before?.book_id, book_id], c)
  return { id }
}

export async function endAssignment(
  { customer_id, assignment_id, revision, retired }: InputOf<typeof functions.assignmentLifecycle>,
  c: Changing,
) {
  await waitForTurn(c.queries, `prices of ${customer_id}`)
  const { id, book_id, currency } = await findOwn(customer_id, assignment_id, c)
  if (!retired) {
    await checkCustomer(customer_id, c)
    await checkCurrency(customer_id, currency, id, c)
  }
  await c.asSystem.update('CrmPriceAssignment', id, { retired }, revision)
  await tell(customer_id, [book_id], c)
  return { id }
}

/** Open pages show which prices a customer has, and how many customers a book. */
async function tell(customer_id: string, books: (string | undefined)[], c: Changing) {
  await c.asSystem.renew('CrmCustomer', customer_id)
  for (const book of new Set(books)) if (book) await c.asSystem.renew('CrmPriceBook', book)
}
