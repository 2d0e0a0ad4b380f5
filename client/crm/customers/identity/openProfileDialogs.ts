import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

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
/** Puts all profiles of a customer aside, or takes them back. */
export const openGroupArchive = createCrmDialog<{ profiles: Customer[] }>(
  () => import('#client/crm/customers/identity/GroupArchiveDialog.tsx'),
)
