import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/crm/customers/functions.ts'

type Customer = RecordOf<'CrmCustomer'>

export interface RelationshipChange {
  customer: Customer
  /** The one that is to end. */
  relationship?: RecordOf<'CrmRelationship'>
}

export const openRelationship = createCrmDialog<RelationshipChange>(
  () => import('#client/crm/customers/identity/RelationshipDialog.tsx'),
)
/** Hands one profile to a colleague. */
export const openOwnershipTransfer = createCrmDialog<{ customer: Customer }>(
  () => import('#client/crm/customers/identity/OwnershipTransferDialog.tsx'),
)
export interface HandingOn {
  /** All who fit these, not only those that show. */
  customers: InputOf<typeof functions.handOnCustomers>['customers']
  /** The same in words. */
  scope: string
}
/** Hands all customers of a colleague to another one. */
export const openHandOn = createCrmDialog<HandingOn>(() => import('#client/crm/customers/identity/HandOnDialog.tsx'))
/** Puts all profiles of a customer aside, or takes them back. */
export const openGroupArchive = createCrmDialog<{ profiles: Customer[] }>(
  () => import('#client/crm/customers/identity/GroupArchiveDialog.tsx'),
)
