/*
 * Declares the records and functions of price books, and ties each function to its input limits,
 * its access rule and its handler. A book is a definition with versions; the prices of a version
 * lie apart in `CrmPriceEntries`, and `CrmPriceAssignment` gives a customer a book for a currency.
 * Both of these are closed to callers, so handlers reach them through `c.asSystem`. Creating,
 * renaming and publishing all go through the one `books.save`, which `publish` is handed as an
 * argument.
 */
import { z } from 'zod'
import * as functions from '#common/crm/commercial/pricing/functions.ts'
import { MOST_BOOK_VERSIONS, MOST_PRICE_BOOKS, MOST_PRICE_ENTRIES } from '#common/crm/commercial/pricing/records.ts'
import { MOST_QUOTE_LINES } from '#common/crm/commercial/records.ts'
import { may, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { day, email, id, name, revision, someOf } from '#server/core/inputs.ts'
import { openBooks } from '#server/crm/commercial/checkPrices.ts'
import { assign, endAssignment, readAssignments } from '#server/crm/commercial/pricing/assignments.ts'
import {
  countBookCustomers,
  handOnBook,
  readBookEntries,
  reviewVersion,
  shareBook,
} from '#server/crm/commercial/pricing/books.ts'
import { findPrices, workspaceToday } from '#server/crm/commercial/pricing/findPrices.ts'
import { publish } from '#server/crm/commercial/pricing/publishBookVersion.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'
import { definition } from '#server/crm/configuration/shared/definition.ts'
import { checkOwner } from '#server/crm/foundation/shared/access/checkOwner.ts'
import { peopleCircle } from '#server/crm/foundation/shared/access/peopleCircle.ts'
import { amount, currency } from '#server/crm/records/shared/inputs.ts'

/**
 * Hundredths of a percent: 950 is 9.5 %, and the ceiling of 10,000 is 100 %, so a discount can not
 * exceed the price itself.
 */
const bps = z.int().min(0).max(10_000)
const band = {
  productId: id,
  minQuantity: amount,
  maxQuantity: amount.nullable(),
  unitPrice: amount,
  discountBps: bps,
  taxBps: bps,
}
/**
 * The unit goes with the price, as the product may change its own later. `publish` then refuses
 * the entry, and `findPrices` passes over it.
 */
const entry = z.object({ ...band, unit: z.string().max(40) })
const some = z.array(email).max(200)
const period = { version: z.int(), effectiveFrom: day, effectiveUntil: day.nullable() }

/** Price books, whose versions say what products cost, and which customer has which of them. */
export default feature(functions, f => {
  // `publish` gives `fields` in the first argument of `save` and `beside` in the third. The dates
  // of the versions stand in `periods` on the book itself, so that `findPrices` can tell the
  // version of today from the book alone.
  const books = definition(f, 'CrmPriceBook', {
    fields: {
      effectiveFrom: day,
      effectiveUntil: day.nullable(),
      entry_count: z.int().max(MOST_PRICE_ENTRIES),
      entry_hash: z.string(),
    },
    versions: true,
    beside: {
      currency,
      periods: z.array(z.object(period)).max(MOST_BOOK_VERSIONS),
      owner_email: email,
      team_id: id.nullish(),
      reader_emails: someOf(email).optional(),
      editor_emails: someOf(email).optional(),
    },
    circle: peopleCircle,
    others: 'NONE',
    admitsManagers: true,
    most: MOST_PRICE_BOOKS,
    sample: { owner_email: 'ada@example.com' },
  })
  // Holds a part of a version's prices, not all of them: `storeEntries` spreads them by product
  // over 256 parts at most.
  f.record('CrmPriceEntries', {
    fields: { book_id: id, version: z.int(), entries: z.array(entry) },
    parent: { CrmPriceBook: 'book_id' },
    read: 'SYSTEM',
    write: 'SYSTEM',
    isUnwatched: true,
  })
  // A customer has at most one of these per currency that is not `retired`. `findAssigned` reads
  // just one and relies on that.
  f.record('CrmPriceAssignment', {
    fields: { customer_id: id, currency, book_id: id, retired: z.boolean() },
    parent: { CrmCustomer: 'customer_id' },
    read: 'SYSTEM', // what others may know of it says `assignments`
    write: 'SYSTEM',
    sample: { book_id: 'sample-CrmPriceBook' },
  })
  // The schema lets `withAllBooks` through with many products; `findPrices` is what refuses it for
  // more than one.
  f.function(
    'pricingSources',
    {
      input: {
        customer_id: id.optional(),
        record_id: id.optional(),
        currency,
        products: z
          .array(z.object({ id, book_id: id.optional() }))
          .min(1)
          .max(MOST_QUOTE_LINES),
        withAllBooks: z.boolean().optional(),
      },
      access: may('crm.access'),
    },
    async (input, c) => {
      const { record_id } = input
      // Sorted downwards and cut at one, this is the newest version of the quote. Without a
      // `record_id`, or before there is a version, `openBooks` gets no earlier selections.
      const [before] = record_id
        ? await c.list('CrmQuoteVersion', { query: { record_id }, sort: '-version', limit: 1 })
        : []
      return findPrices(input, c, openBooks(before?.pricingSelections, c))
    },
  )

  const once = 'COMMERCIAL_CONFIGURATION'
  const book = { book_id: id, revision }
  const editsBook = on('CrmPriceBook', 'book_id', 'EDIT')
  const ownsBook = on('CrmPriceBook', 'book_id', 'MANAGE')
  f.function(
    'createBook',
    { input: { name, currency, team_id: id.nullish() }, access: configuresCrm, once },
    async ({ name, currency, team_id }, c) => {
      if (team_id) await c.asSystem.get('Team', team_id)
      // A new book has no prices yet, but these fields need a value. `publish` compares them with
      // new content only once `book.version` is above 0.
      const nothing = { entry_count: 0, entry_hash: '', effectiveFrom: await workspaceToday(c), effectiveUntil: null }
      // `periods` starts empty although `effectiveFrom` is set: publishing is what adds the first
      // period.
      const itself = { currency, team_id, owner_email: c.caller.email, periods: [] }
      return books.save({ name, ...nothing }, c, itself)
    },
  )
  f.function(
    'saveBook',
    { input: { ...book, name, team_id: id.nullish(), archived: z.boolean().optional() }, access: editsBook, once },
    async ({ book_id, revision, name, team_id, archived }, c) => {
      const before = await c.get('CrmPriceBook', book_id)
      // Leaving out `team_id` keeps the team, while null takes it away. With `|| null` on both
      // sides, null for a book without a team is no change, and so asks for no more than EDIT.
      const handsOn = team_id !== undefined && (team_id || null) !== (before.team_id || null)
      if (handsOn) await c.check('CrmPriceBook', book_id, 'MANAGE')
      // The owner stays as before and is checked together with the new team. When the team stays,
      // nothing beside the versions is handed to `save`.
      const itself = handsOn ? await checkOwner(c, before, { owner_email: before.owner_email, team_id }) : {}
      return books.save({ id: book_id, revision, name, archived }, c, itself)
    },
  )
  // `revision` is named again after `...book` because the later key wins; placed before the spread
  // it would have no effect.
  f.function(
    'publishBookVersion',
    {
      input: {
        ...book,
        revision: id,
        effectiveFrom: day,
        effectiveUntil: day.nullable(),
        entries: z.array(entry).max(MOST_PRICE_ENTRIES, `A version has ${MOST_PRICE_ENTRIES} prices at most.`),
      },
      access: editsBook,
      once,
      mostMegabytes: 3,
    },
    (input, c) => publish(input, c, books.save),
  )
  f.function(
    'bookEntries',
    { input: { book_id: id, version: z.int().min(0) }, access: on('CrmPriceBook', 'book_id', 'VIEW') },
    readBookEntries,
  )
  f.function('reviewBookVersion', { input: { book_id: id }, access: editsBook }, reviewVersion)
  f.function('bookCustomers', { input: {}, access: may('crm.access') }, countBookCustomers)
  f.function(
    'bookOwner',
    { input: { ...book, owner_email: email, team_id: id.nullish() }, access: ownsBook, once },
    handOnBook,
  )
  f.function(
    'bookAccess',
    { input: { ...book, reader_emails: some, editor_emails: some }, access: ownsBook, once },
    shareBook,
  )

  // Assignments go by the access to the customer, not to the book. Somebody may thus see or end
  // one whose book they can not open.
  const editsCustomer = on('CrmCustomer', 'customer_id', 'EDIT')
  f.function(
    'assignments',
    { input: { customer_id: id }, access: on('CrmCustomer', 'customer_id', 'VIEW') },
    readAssignments,
  )
  f.function(
    'saveAssignment',
    {
      input: {
        customer_id: id,
        assignment_id: id.optional(),
        revision,
        book_id: id.meta({ examples: ['sample-CrmPriceBook'] }),
      },
      access: editsCustomer,
      once,
    },
    assign,
  )
  f.function(
    'assignmentLifecycle',
    {
      input: {
        customer_id: id,
        assignment_id: id.meta({ examples: ['sample-CrmPriceAssignment'] }),
        revision,
        retired: z.boolean(),
      },
      access: editsCustomer,
      once,
    },
    endAssignment,
  )
})
