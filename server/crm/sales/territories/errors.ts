import '#server/crm/sales/territories/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const definitionGone = refusal(
  409,
  'CRM_ASSIGNMENT_GONE',
  'This stage or territory is not offered any more. Choose another one.',
)
export const stageNotNext = refusal(
  409,
  'CRM_LIFECYCLE_NOT_NEXT',
  'No customer comes there from “{0}”. Whoever configures the CRM can still do it.',
)
