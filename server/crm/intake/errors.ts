import '#server/crm/intake/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const responseConnected = refusal(409, 'CRM_FORM_CONNECTED', 'Somebody has connected this response already.')
export const responseChanged = refusal(
  409,
  'CRM_FORM_CHANGED',
  'This response has changed since you read it. Please review it again.',
)
