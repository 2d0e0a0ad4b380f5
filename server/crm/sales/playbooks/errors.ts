import '#server/crm/sales/playbooks/copy.ts'
import { STAGE_NEEDS_MORE } from '#common/crm/sales/playbooks/records.ts'
import { refusal } from '#server/core/errors.ts'

export const exceptionClosed = refusal(403, 'CRM_EXCEPTION_CLOSED', 'You may not let a deal pass here.')
export const dealsLackMore = refusal(
  409,
  'CRM_DEALS_LACK',
  'Some deals lack what the stage “{0}” asks for: {1}. Say why they go there all the same.',
)
export const dealsLackMuch = refusal(
  409,
  'CRM_DEALS_KEPT_OUT',
  'Some deals lack what the stage “{0}” asks for, and it lets nobody pass: {1}. Choose another stage, or complete them first.',
)
export const stageNeedsMore = refusal(409, STAGE_NEEDS_MORE, 'The stage “{0}” needs more first.')
export const unknownRequirement = refusal(
  400,
  'CRM_UNKNOWN_REQUIREMENT',
  'A stage can not ask for this field of a deal: {0}.',
)
