import '#server/crm/followups/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const notYours = refusal(
  403,
  'CRM_CONNECTION_OF_OTHERS',
  'This connection runs as somebody else. Edit it to let it run as you.',
)
