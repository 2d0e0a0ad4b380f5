import { refusal } from '#server/core/errors.ts'

export const participantThere = refusal(
  409,
  'CRM_PARTICIPANT_EXISTS',
  'This customer is already associated with this record.',
)
export const tooManyParticipants = refusal(
  409,
  'CRM_TOO_MANY_PARTICIPANTS',
  'Up to {0} customers can take part in a record.',
)
export const tooManyConversations = refusal(
  409,
  'CRM_TOO_MANY_EMAILS',
  'Up to {0} email conversations can belong to a record.',
)
export const consentMissing = refusal(
  409,
  'CRM_EMAIL_CONSENT_MISSING',
  'Nothing says that the customer agrees to such emails. Note their consent first.',
)
export const customerUnreachable = refusal(
  409,
  'CRM_EMAIL_RECIPIENT_INELIGIBLE',
  'The customer has no email address that may get this, or has several.',
)
