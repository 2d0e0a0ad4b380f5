import '#server/crm/followups/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const notYours = refusal(
  403,
  'CRM_CONNECTION_OF_OTHERS',
  'This connection runs as somebody else. Edit it to let it run as you.',
)
export const macroUnfit = refusal(
  409,
  'CRM_MACRO_UNFIT',
  'This macro does not fit this ticket: its conditions are not met.',
)
