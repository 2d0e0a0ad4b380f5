import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

export type CustomerDefinitionEditing =
  | { kind: 'CrmLifecycleStage'; opened?: RecordOf<'CrmLifecycleStage'> }
  | { kind: 'CrmTerritory'; opened?: RecordOf<'CrmTerritory'> }

/** A stage in the life of customers, or a territory, for those who configure the CRM. Without one it makes a new one. */
export const openCustomerDefinition = createCrmDialog<CustomerDefinitionEditing>(
  () => import('#client/crm/sales/territories/CustomerDefinitionEditor.tsx'),
)

/** Says which stage and territory a customer has. */
export const openCustomerAssignment = createCrmDialog<{ customer_id: string }>(
  () => import('#client/crm/sales/territories/CustomerAssignmentForm.tsx'),
)
