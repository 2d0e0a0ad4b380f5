import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Adds a product, or changes one. */
export const openProductEditor = createCrmDialog<{
  product?: RecordOf<'CrmProduct'>
  onSaved?: (product: RecordOf<'CrmProduct'>) => void
}>(() => import('#client/crm/products/ProductEditor.tsx'))
