import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** A sales pipeline with its stages, for those who configure the CRM. Without one it makes a new one. */
export const openPipelineEditor = createCrmDialog<{ pipeline?: RecordOf<'CrmPipeline'> }>(
  () => import('#client/crm/configuration/PipelineEditor.tsx'),
)

/** The same for a support queue. */
export const openQueueEditor = createCrmDialog<{ queue?: RecordOf<'CrmQueue'> }>(
  () => import('#client/crm/configuration/QueueEditor.tsx'),
)
