import type { SearchOf } from '#common/core/search.ts'
import type { CrmCustomerKind } from '#common/crm/customers/records.ts'

/** To what a list of customers is limited. */
export interface CustomerFilters {
  kind?: CrmCustomerKind
  isArchived?: boolean
  /** Where one of their phone numbers is from. */
  country?: string
  owner?: string
  /** See `markOf`. */
  marks?: string[]
  text?: string
}

/** Finds the same customers for a list and for a file of it. */
export function searchForCustomers({ kind, isArchived, country, owner, marks = [], text }: CustomerFilters) {
  return {
    query: {
      canonical_id: null,
      ...(owner && { owner_email: owner }),
      ...(kind && { kind }),
      ...(country && { phone_countries: country }),
      ...(isArchived ? { erased_at: null } : { archived_at: null }),
    },
    where: isArchived ? [{ field: 'archived_at', texts: ['', ''], isRange: true }] : undefined,
    ...(marks.length && { marks: marks.map(mark => ({ texts: [mark] })) }),
    text,
  } satisfies SearchOf<'CrmCustomer'>
}
