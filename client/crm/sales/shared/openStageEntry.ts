import { isRequestError } from '#client/core/http/RequestError.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { StageRequirement } from '#common/crm/sales/playbooks/functions.ts'
import { STAGE_NEEDS_MORE } from '#common/crm/sales/playbooks/records.ts'

export interface StageMove {
  record_id: string
  stage_id: string
  /** It has got there. */
  onMoved?: () => void
}

/** Shows what a deal lacks for a stage. Whoever gives it that, or lets the deal pass, moves it there. */
export const openStageEntry = createCrmDialog<StageMove>(
  () => import('#client/crm/sales/playbooks/StageEntryChecklist.tsx'),
)

/** What a deal lacks that the server has just kept from a stage, if that was the reason. */
export const missingForStage = (problem: unknown) =>
  isRequestError<{ code?: string; stage_id?: string; missing?: StageRequirement[] }>(problem) &&
  problem.response?.data?.code === STAGE_NEEDS_MORE
    ? problem.response.data
    : undefined
