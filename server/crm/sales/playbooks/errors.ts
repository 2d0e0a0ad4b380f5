import '#server/crm/sales/playbooks/copy.ts'
import { STAGE_NEEDS_MORE } from '#common/crm/sales/playbooks/records.ts'
import { refusal } from '#server/core/errors.ts'

export const exceptionClosed = refusal(403, 'CRM_EXCEPTION_CLOSED', 'You may not let a deal pass here.')
export const stageNeedsMore = refusal(409, STAGE_NEEDS_MORE, 'The stage “{0}” needs more first.')
export const unknownRequirement = refusal(
  400,
  'CRM_UNKNOWN_REQUIREMENT',
  'A stage can not ask for this field of a deal: {0}.',
)
