import { read } from '#common/core/functions.ts'
import type { ProductPrices } from '#common/crm/commercial/pricing/priceSources.ts'

/** What products cost for a customer today, in this currency: `priceChoices` says then what a quantity of one can cost. */
export const pricingSources = read<
  (input: {
    customer_id?: string
    /** Of which a new version is written: what it names of price books goes on, also for those who can not open them. */
    record_id?: string
    currency: string
    /** `book_id`: the price book from which somebody has chosen the price. What it says now is in the answer, if they may read it. */
    products: { id: string; book_id?: string }[]
    /** Adds what all books say that the person reads. Only one product can be asked for then. */
    withAllBooks?: boolean
  }) => ProductPrices[]
>({ ttlMs: 0 })
