import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Who can get the tickets of a queue, for those who configure the CRM. Without one it makes a new one. */
export const openRouteEditor = createCrmDialog<{ route?: RecordOf<'CrmServiceRoute'> }>(
  () => import('#client/crm/sales/routing/ServiceRouteEditor.tsx'),
)
