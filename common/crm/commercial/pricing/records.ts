import type { Day } from '#common/core/days.ts'
import type { Decimal } from '#common/core/decimals.ts'
import type { VersionedDefinition, VersionOf } from '#common/crm/configuration/definitions.ts'

/** As many prices as a version can have. */
export const MOST_PRICE_ENTRIES = 5000
/** As many of them as one product can have. */
export const MOST_PRICE_BANDS = 50
export const MOST_PRICE_BOOKS = 500
export const MOST_BOOK_VERSIONS = 500

/** What one unit of a product costs if somebody takes so many of it. */
export interface PriceBand {
  productId: string
  minQuantity: Decimal
  /** It holds only for less than that. */
  maxQuantity: Decimal | null
  unitPrice: Decimal
  /** A hundredth of a percent is 1. */
  discountBps: number
  taxBps: number
}

export interface PriceEntry extends PriceBand {
  /** In what the product was counted then: once it is counted otherwise, this price has ended. */
  unit: string
}

/** A published version, and on which days it holds: the newest of a day counts. */
export interface BookPeriod {
  version: number
  effectiveFrom: Day
  /** The last day. */
  effectiveUntil: Day | null
}

declare module '#common/core/records.ts' {
  interface Records {
    /** Prices for some customers, in one currency. It has people as a deal has, and what it says reaches others through them. */
    CrmPriceBook: VersionedDefinition & {
      currency: string
      /** Those versions that hold, or will. */
      periods: BookPeriod[]
      owner_email: string
      team_id?: string | null
      reader_emails?: string[]
      editor_emails?: string[]
    }
    CrmPriceBookVersion: VersionOf<{
      effectiveFrom: Day
      effectiveUntil: Day | null
      entry_count: number
      /** Tells its prices from those of others. */
      entry_hash: string
    }>
    /** Some of its prices: to look up one of them, nobody has to read them all. */
    CrmPriceEntries: { book_id: string; version: number; entries: PriceEntry[] }
    /** Which book a customer has for a currency. */
    CrmPriceAssignment: { customer_id: string; currency: string; book_id: string; retired: boolean }
  }
}
