import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { FinanceReference } from '#common/crm/accounting/functions.ts'

type Connection = RecordOf<'CrmAccountingConnection'>

export interface AskedBinding {
  customer_id: string
  /** Of these, one is to be chosen. */
  profiles?: readonly RecordOf<'CrmCustomer'>[]
  binding?: RecordOf<'CrmAccountingBinding'>
}

/** Connects an accounting system, or gives a connection another name. */
export const openConnection = createCrmDialog<{ connection?: Connection }>(
  () => import('#client/crm/accounting/AccountingConnectionDialog.tsx'),
)
/** Connects a company at Odoo, or enters anew what opens it. */
export const openOdoo = createCrmDialog<{ connection?: Connection }>(
  () => import('#client/crm/accounting/OdooProviderDialog.tsx'),
)
export const openConnectionLifecycle = createCrmDialog<{ connection: Connection }>(
  () => import('#client/crm/accounting/ConnectionLifecycleDialog.tsx'),
)
export const openConnectionAccess = createCrmDialog<{ connection: Connection }>(
  () => import('#client/crm/accounting/ConnectionAccessDialog.tsx'),
)

/** Says which account is a customer's, or looks at one once more. */
export const openBinding = createCrmDialog<AskedBinding>(() => import('#client/crm/accounting/BindingDialog.tsx'))
/** Says which invoice or payment belongs to a record. */
export const openLink = createCrmDialog<{ record: RecordOf<'CrmRecord'> }>(
  () => import('#client/crm/accounting/LinkDialog.tsx'),
)
/** Ends one of these, brings it back, or confirms that it still holds. */
export const openAssociation = createCrmDialog<{
  of: { binding: RecordOf<'CrmAccountingBinding'> } | { record_id: string; link: FinanceReference }
  retired: boolean
  reviewOnly?: boolean
}>(() => import('#client/crm/accounting/AssociationLifecycleDialog.tsx'))

/** How a draft of an invoice stands that somebody has had made. */
export const openInvoiceOperation = createCrmDialog<{ invoice_id: string }>(
  () => import('#client/crm/accounting/invoices/OriginalInvoiceOperationDialog.tsx'),
)
