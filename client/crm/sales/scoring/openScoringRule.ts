import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** A rule by which leads get points, for those who configure the CRM. Without one it makes a new one. */
export const openScoringRule = createCrmDialog<{ rule?: RecordOf<'CrmScoringRule'> }>(
  () => import('#client/crm/sales/scoring/ScoringRuleEditor.tsx'),
)
