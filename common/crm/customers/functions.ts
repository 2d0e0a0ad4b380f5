import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ContactKind, DuplicateReview } from '#common/crm/customers/records.ts'
import type { RelationshipRole } from '#common/crm/customers/relationships.ts'
import type { CustomerFilters } from '#common/crm/customers/searchForCustomers.ts'
import type { TypedFields } from '#common/crm/records/functions.ts'

/** A way to reach a customer, as somebody types it. */
export interface TypedContact {
  kind: ContactKind
  value: string
  label?: string
  extension?: string
  /** For a phone number that is written as people do at home: two letters. */
  country?: string
}

export interface CustomerFields extends Omit<TypedFields<'CUSTOMER'>, 'contact_points'> {
  contact_points: TypedContact[]
}

/** A customer whom the server found to have the same phone number or address. */
export interface DuplicateCandidate {
  id: string
  name: string
  /** What both have. */
  shared: string[]
  /** They are in the archive: the profile that has to be taken back before something new begins for them. */
  archived?: string
}

/**
 * Adds a customer, or changes one. Whoever has a number or an address of another customer is asked first: then it refuses with
 * CRM_DUPLICATE_REVIEW_REQUIRED and `candidates`, until somebody says why it is right.
 */
export const saveCustomer = change<
  (
    input: Partial<CustomerFields> & {
      customer_id?: string
      revision?: string
      duplicate_review?: DuplicateReview
      /** Why a number or an address is taken out. */
      retirement_reason?: string
    },
  ) => RecordOf<'CrmCustomer'>
>()

/** Puts a customer aside, or takes them back. Their records stay as they are. */
export const archiveCustomer =
  change<(input: { customer_id: string; revision?: string; archived: boolean }) => RecordOf<'CrmCustomer'>>()

/** Two customers to combine, or a combination to separate again. */
export type AskedIdentity = { canonical_id?: string; source_id?: string; operation_id?: string }

/** A profile, as far as people need it to tell who that is. */
export interface ReviewedProfile {
  id: string
  name: string
  contacts: string[]
  archived: boolean
}

export interface IdentityReview {
  /** Stands for what was seen. */
  preview_hash: string
  /** The profiles of the customer who remains, and of the one who is combined into that or separated from it. The canonical ones come first. */
  remaining: ReviewedProfile[]
  source: ReviewedProfile[]
  /** Price books and service accounts of the second: they stay with those profiles. */
  price_books: string[]
  service_accounts: string[]
  /** Points that were redeemed while they were together, and with which profile that stays: all others have theirs again. */
  redeemed: { name: string; points: string }[]
}

/** What combining or separating customers would do. */
export const identityPreview = read<(input: AskedIdentity) => IdentityReview>({ staleIfError: false })

/** Does that, unless it would be something else by now. `evidence`: why. */
export const identityChange =
  change<(input: AskedIdentity & { preview_hash: string; evidence: string }) => RecordOf<'CrmIdentityOperation'>>()

/** Connects two customers, or ends that with `linked: false`. */
export const relate = change<
  (input: { customer_id: string; to_customer_id: string; role: RelationshipRole; linked: boolean }) => {
    customer_id: string
  }
>()

/** Hands one profile to a colleague. `evidence`: why. */
export const transferCustomer = change<
  (input: { customer_id: string; revision?: string; owner_email: string; evidence: string }) => {
    customer_id: string
  }
>()

/** Hands all customers of a colleague who fit these filters to another one. `evidence`: why. */
export const handOnCustomers = change<
  (input: { customers: CustomerFilters & { owner: string }; owner_email: string; evidence: string }) => {
    count: number
  }
>()

/** Puts all profiles of a customer aside, or takes them back. `profile_ids`: those that somebody has seen. */
export const archiveGroup = change<
  (input: { customer_id: string; profile_ids: string[]; archived: boolean; evidence: string }) => {
    customer_id: string
  }
>()
