import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { SalesStage } from '#common/crm/configuration/records.ts'

/** What a stage asks of the deals that come into it, for those who configure the CRM. */
export const openPlaybookEditor = createCrmDialog<{ stage: SalesStage; playbook?: RecordOf<'CrmStagePlaybook'> }>(
  () => import('#client/crm/sales/playbooks/StagePlaybookEditor.tsx'),
)
