import '#server/crm/operations/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const ticketOver = refusal(
  409,
  'CRM_TICKET_OVER',
  'This ticket is resolved or closed, so its service time has ended. Open it again first.',
)
export const noGoals = refusal(409, 'CRM_NO_SERVICE_GOALS', 'The queue of this ticket has no service targets.')
export const renewedTooOften = refusal(
  409,
  'CRM_SERVICE_RENEWED',
  'The service hours of this ticket have changed too often to renew its targets once more. Resolve it and open it again: it then begins anew.',
)
export const reviewedOther = refusal(
  409,
  'CRM_SERVICE_CHANGED',
  'These targets have changed since you reviewed them. Please review them again.',
)
export const askedOther = refusal(
  409,
  'CRM_REQUEST_CHANGED',
  'The customer was asked something else since, or somebody has confirmed their answer. Please review it again.',
)
export const replyGone = refusal(
  409,
  'CRM_REPLY_GONE',
  'This message is not there any more. Please choose another one.',
)
