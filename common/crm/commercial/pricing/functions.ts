import type { Day } from '#common/core/days.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ProductPrices } from '#common/crm/commercial/pricing/priceSources.ts'
import type { PriceEntry } from '#common/crm/commercial/pricing/records.ts'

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

type Book = RecordOf<'CrmPriceBook'>

export interface BookChange {
  book_id: string
  /** The one that the person has seen. */
  revision?: string
}

export const createBook = change<(input: { name: string; currency: string; team_id?: string | null }) => Book>()

/** What is left out stays as it is. */
export const saveBook = change<
  (input: BookChange & { name: string; team_id?: string | null; archived?: boolean }) => Book
>({ cooldownMs: 0 })

export interface TypedBookVersion {
  effectiveFrom: Day
  /** The last day. Without one it holds until another does. */
  effectiveUntil: Day | null
  entries: PriceEntry[]
}

/** Sets the prices of a book from a day on. Those of before stay to be read. */
export const publishBookVersion = change<(input: BookChange & { revision: string } & TypedBookVersion) => Book>()

export interface BookEntry extends PriceEntry {
  productName: string
  productCode: string
  /** Its product is archived, or counted in another unit. */
  hasEnded: boolean
}

/** All prices of a version, by the names of their products. */
export const bookEntries = read<(input: { book_id: string; version: number }) => BookEntry[]>({ ttlMs: 0 })

/** How many customers each book has that the person reads. */
export const bookCustomers = read<(input: object) => Record<string, number>>({ ttlMs: 0 })

/** What people know before they publish prices: how many quotations may have others then, as nobody has issued them yet. */
export const reviewBookVersion = read<(input: { book_id: string }) => { drafts: number }>({ ttlMs: 0 })

/** Hands a book on. Whoever had it may not see it any more. */
export const bookOwner = change<(input: BookChange & { owner_email: string; team_id?: string | null }) => object>({
  cooldownMs: 0,
})

/** Says which colleagues read or edit a book beside its owner and team. All others lose it. */
export const bookAccess = change<(input: BookChange & { reader_emails: string[]; editor_emails: string[] }) => object>({
  cooldownMs: 0,
})

/** Which price book a customer has for a currency. */
export interface AssignedBook {
  id: string
  /** The profile that has it: others of the same customer do not. */
  customer_id: string
  revision: string
  currency: string
  book: { id: string; name: string }
  retired: boolean
  /** The book is archived: it gives no price any more. */
  reviewRequired: boolean
  /** The person reads the book too. */
  canOpen: boolean
  /** The person edits the book and the customer. */
  canManage: boolean
}

/** Those of all profiles of a customer. */
export const assignments = read<(input: { customer_id: string }) => AssignedBook[]>({ ttlMs: 0 })

export interface AssignmentChange {
  customer_id: string
  assignment_id?: string
  revision?: string
}

export const saveAssignment = change<(input: AssignmentChange & { book_id: string }) => { id: string }>({
  cooldownMs: 0,
})

/** Ends an assignment, or brings it back. */
export const assignmentLifecycle = change<
  (input: AssignmentChange & { assignment_id: string; retired: boolean }) => { id: string }
>({ cooldownMs: 0 })
