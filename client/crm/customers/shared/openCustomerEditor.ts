import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { CrmCustomerKind } from '#common/crm/customers/records.ts'

export interface CustomerEditing {
  /** Of a new one. */
  kind?: CrmCustomerKind
  /** What somebody has called them already. */
  name?: string
  /** An address that is known already. */
  email?: string
  phone?: string | null
  customer_id?: string
  /** Also hears of one who was there already, and is taken instead of a new one. */
  onSaved?: (customer: Pick<RecordOf<'CrmCustomer'>, 'id'>) => void
}

/** Adds a customer, or changes one. */
export const openCustomerEditor = createCrmDialog<CustomerEditing>(
  () => import('#client/crm/customers/CustomerEditor.tsx'),
)
