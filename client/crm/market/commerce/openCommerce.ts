import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** For those who configure the CRM. Without a connection it makes a new one. */
export const openCommerceEditor = createCrmDialog<{ connection?: RecordOf<'CrmCommerceConnection'> }>(
  () => import('#client/crm/market/commerce/CommerceConnectionEditor.tsx'),
)

/** Asks which customer of ours somebody is in a shop. */
export const openStoreBuyer = createCrmDialog<{ connection_id: string; buyer_id?: string }>(
  () => import('#client/crm/market/commerce/StoreBuyerDialog.tsx'),
)
