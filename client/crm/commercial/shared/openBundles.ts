import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** What is often offered together, for those who configure the CRM. */
export const openBundles = createCrmDialog(() => import('#client/crm/commercial/Bundles.tsx'))
export const openBundleForm = createCrmDialog<{ bundle?: RecordOf<'CrmProductBundle'> }>(
  () => import('#client/crm/commercial/ProductBundleForm.tsx'),
)
