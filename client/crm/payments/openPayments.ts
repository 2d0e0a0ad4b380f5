/*
 * Opens the merchant dialog, importing its code on demand; without a `merchant` it connects a new
 * one.
 */
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

export const openMerchant = createCrmDialog<{ merchant?: RecordOf<'MerchantConnection'> }>(
  () => import('#client/crm/payments/MerchantDialog.tsx'),
)
