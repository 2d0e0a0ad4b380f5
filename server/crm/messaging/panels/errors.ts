import '#server/crm/messaging/panels/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const otherNumber = refusal(
  409,
  'CRM_OTHER_NUMBER',
  'The customer of this record has no such number. Add it to the customer first, if it is theirs.',
)
export const numberKnown = refusal(
  409,
  'CRM_NUMBER_KNOWN',
  'This number belongs to “{0}”. Choose them as the customer.',
)
export const numberLocked = refusal(
  409,
  'CRM_OTHER_NUMBER',
  'This customer is known by another number. Ask a colleague who may change that, or add a contact.',
)
export const ownerArchived = refusal(
  409,
  'CRM_OWNER_ARCHIVED',
  'This number belongs to “{0}”, who is archived. Restore them first.',
)
export const assignedElsewhere = refusal(409, 'CRM_ASSIGNED', 'Somebody has put this to another record already.')
export const noLines = refusal(400, 'SMS_NO_LINES', 'Choose at least one line of the account.')
export const notAuthorized = refusal(400, 'SMS_NOT_AUTHORIZED', 'Allow it to receive in your name.')
export const tokenMissing = refusal(400, 'SMS_TOKEN_MISSING', 'Enter the Auth Token with which Twilio signs.')
export const addressMissing = refusal(
  409,
  'SMS_ADDRESS_MISSING',
  'This server has no address yet that Twilio could call.',
)
export const notPolled = refusal(409, 'SMS_NOT_POLLED', 'This provider tells us by itself what comes in.')
