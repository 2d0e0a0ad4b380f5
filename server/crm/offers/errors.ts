import '#server/crm/offers/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const notOffered = refusal(
  409,
  'CRM_QUOTE_NOT_OFFERED',
  'This version cannot be sent any more. Choose a PDF that was stored since it was issued.',
)
export const notJoined = refusal(
  409,
  'CRM_ACCOUNT_NOT_JOINED',
  'This account has no access to the customer’s page any more.',
)
export const otherParty = refusal(400, 'CRM_OTHER_PARTY', 'Write the name of the accepting party as it stands there.')
