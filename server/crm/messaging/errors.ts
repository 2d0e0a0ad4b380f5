import '#server/crm/messaging/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const conversationClosed = refusal(
  409,
  'CRM_CONVERSATION_CLOSED',
  'This conversation is closed. You can still read it.',
)
export const isOnTheirPage = refusal(
  409,
  'CRM_TICKET_ON_PAGE',
  'The customer writes about this ticket on their own page, and could not go on in that of another customer. Merge the other ticket into this one, or revoke their access first.',
)
export const writesOnTheirPage = refusal(
  409,
  'CRM_TICKET_IN_USE_ON_PAGE',
  'The customer writes about this ticket on their own page, where they would find it no more. Revoke their access before you give it to another customer.',
)
export const intakeClosed = refusal(409, 'CRM_INTAKE_CLOSED', 'New requests are not taken here at the moment.')
export const tooManyRequests = refusal(
  429,
  'CRM_TOO_MANY_REQUESTS',
  'You have opened many requests today. Please go on in one of them.',
)
export const accountGone = refusal(
  409,
  'CRM_PORTAL_ACCOUNT_GONE',
  'This account no longer belongs to the customer of the ticket.',
)
export const messageGone = refusal(409, 'CRM_MESSAGE_GONE', 'This message has gone out already.')
export const messageTooLong = refusal(400, 'CRM_MESSAGE_TOO_LONG', 'A message here can have {0} characters at most.')
export const variableUnknown = refusal(
  400,
  'CRM_VARIABLE_UNKNOWN',
  'There is no such variable, and it would go out as it is typed: {0}',
)
export const textsClosed = refusal(409, 'CRM_TEXTS_CLOSED', 'The text messages of this workspace are switched off.')
export const textOverdue = refusal(409, 'CRM_TEXT_OVERDUE', 'This time is over. Choose a later one.')
export const notAgreed = refusal(409, 'CRM_NOT_AGREED', 'They have not agreed to such messages.')
export const lineGone = refusal(409, 'CRM_TEXT_LINE_GONE', 'Its line sends no texts any more. Choose another one.')
export const lineUnfit = refusal(409, 'CRM_TEXT_LINE_UNFIT', 'No text from there reaches this number.')
