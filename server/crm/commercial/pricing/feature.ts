import { z } from 'zod'
import * as functions from '#common/crm/commercial/pricing/functions.ts'
import { MOST_BOOK_VERSIONS, MOST_PRICE_BOOKS, MOST_PRICE_ENTRIES } from '#common/crm/commercial/pricing/records.ts'
import { MOST_QUOTE_LINES } from '#common/crm/commercial/records.ts'
import { may } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { email, id, someOf } from '#server/core/inputs.ts'
import { openBooks } from '#server/crm/commercial/checkPrices.ts'
import { findPrices } from '#server/crm/commercial/pricing/findPrices.ts'
import { definition } from '#server/crm/configuration/shared/definition.ts'
import { peopleCircle } from '#server/crm/foundation/shared/access/peopleCircle.ts'
import { amount, currency } from '#server/crm/records/shared/inputs.ts'

const day = z.iso.date()
const bps = z.int().min(0).max(10_000)
const band = {
  productId: id,
  minQuantity: amount,
  maxQuantity: amount.nullable(),
  unitPrice: amount,
  discountBps: bps,
  taxBps: bps,
}
const period = { version: z.int(), effectiveFrom: day, effectiveUntil: day.nullable() }

/** Price books, whose versions say what products cost, and which customer has which of them. */
export default feature(functions, f => {
  definition(f, 'CrmPriceBook', {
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
  f.record('CrmPriceEntries', {
    fields: {
      book_id: id,
      version: z.int(),
      slots: z.array(z.string()),
      entries: z.array(z.object({ ...band, unit: z.string() })),
    },
    parent: { CrmPriceBook: 'book_id' },
    read: 'SYSTEM',
    write: 'SYSTEM',
    isUnwatched: true,
    index: ['slots'],
  })
  f.record('CrmPriceAssignment', {
    fields: { customer_id: id, currency, book_id: id, retired: z.boolean() },
    parent: { CrmCustomer: 'customer_id' },
    read: 'SYSTEM', // what others may know of it says `assignments`
    write: 'SYSTEM',
  })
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
      const [before] = record_id
        ? await c.list('CrmQuoteVersion', { query: { record_id }, sort: '-version', limit: 1 })
        : []
      return findPrices(input, c, openBooks(before?.pricingSelections, c))
    },
  )
})
