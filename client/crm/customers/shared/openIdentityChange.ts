import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

export interface IdentityChange {
  /** The canonical profile of the customer who remains. */
  customer: RecordOf<'CrmCustomer'>
  /** Who may be the same, by the id of one of their profiles. */
  source_id?: string
  /** The combination that is to be separated again. */
  operation?: RecordOf<'CrmIdentityOperation'>
}

/** Combines a customer with another entry of theirs, or separates both again. */
export const openIdentityChange = createCrmDialog<IdentityChange>(
  () => import('#client/crm/customers/identity/IdentityChangeDialog.tsx'),
)
