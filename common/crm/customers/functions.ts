import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ContactKind, DuplicateReview } from '#common/crm/customers/records.ts'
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
}

/**
 * Adds a customer, or changes one. Whoever has a number or an address of another customer is asked first: then it refuses with
 * CRM_DUPLICATE_REVIEW_REQUIRED and `candidates`, until somebody says why it is right.
 */
export const saveCustomer =
  change<
    (
      input: Partial<CustomerFields> & { customer_id?: string; revision?: string; duplicate_review?: DuplicateReview },
    ) => RecordOf<'CrmCustomer'>
  >()

/** Puts a customer aside, or takes them back. Their records stay as they are. */
export const archiveCustomer =
  change<(input: { customer_id: string; revision?: string; archived: boolean }) => RecordOf<'CrmCustomer'>>()
