import { refusal } from '#server/core/errors.ts'

export const wrongVacation = refusal(
  400,
  'WRONG_VACATION',
  'Choose a period of up to 90 days, and write a subject and a message.',
)
export const notForwardable = refusal(
  409,
  'NOT_FORWARDABLE',
  'This address is no longer verified. Verify it, and choose it again.',
)
export const mailRestricted = refusal(
  409,
  'MAIL_RESTRICTED',
  'This message cannot be released or used for training. You can discard it.',
)
