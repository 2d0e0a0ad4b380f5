import { refusal } from '#server/core/errors.ts'

export const draftChanged = refusal(409, 'EMAIL_DRAFT_CHANGED', 'This draft has changed elsewhere.')
export const draftGone = refusal(409, 'EMAIL_DRAFT_GONE', 'This draft was sent or discarded elsewhere.')
export const emailTakenOver = refusal(
  409,
  'EMAIL_TAKEN_OVER',
  'A colleague has taken this email over already, and sends it in their name.',
)
export const emailChanged = refusal(
  409,
  'EMAIL_REVIEW_CHANGED',
  'This email has changed since you reviewed it. Please review it again.',
)
export const noMailbox = refusal(
  409,
  'EMAIL_NO_MAILBOX',
  'Connect a mailbox, and verify its address, to write to people outside the workspace.',
)
export const noRecipients = refusal(409, 'EMAIL_NO_RECIPIENTS', 'Say to whom this email goes.')
export const wrongRecipient = refusal(409, 'EMAIL_WRONG_RECIPIENT', '“{0}” is no email address.')
export const tooManyRecipients = refusal(409, 'EMAIL_TOO_MANY_RECIPIENTS', 'An email can go to up to {0} people.')
export const tooManyAttachments = refusal(409, 'EMAIL_TOO_MANY_FILES', 'An email can have up to {0} attachments.')
export const emailTooLarge = refusal(
  409,
  'EMAIL_TOO_LARGE_TO_SEND',
  'An email can have up to {0} MB with all its attachments. Please take some away.',
)
export const attachmentGone = refusal(409, 'EMAIL_ATTACHMENT_GONE', 'The file “{0}” is gone. Please attach it again.')
export const attachmentHidden = refusal(
  409,
  'EMAIL_ATTACHMENT_HIDDEN',
  'Your role may not open the file “{0}”, so it can not go along. Please take it out.',
)
export const dueInThePast = refusal(409, 'EMAIL_DUE_IN_THE_PAST', 'The time at which this email is to go out is over.')
export const recipientUnknown = refusal(
  409,
  'EMAIL_RECIPIENT_UNKNOWN',
  '“{0}” belongs neither to the customer nor to a participant. Add them first, or leave them out.',
)
export const recipientNotPermitted = refusal(
  409,
  'EMAIL_RECIPIENT_INELIGIBLE',
  '“{0}” gets no such emails: their consent or their part in this has to be reviewed first.',
)
export const unfilledText = refusal(409, 'EMAIL_UNFILLED', 'Fill in what stands in braces: the customer would read it.')
