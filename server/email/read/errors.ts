import '#server/email/read/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const fileBlocked = refusal(
  403,
  'EMAIL_FILE_BLOCKED',
  'This file could act on the device of whoever opens it, so it stays in the mail.',
)
export const imageGone = refusal(409, 'EMAIL_IMAGE_GONE', 'This image is not there any more, or cannot be shown.')
export const notReceived = refusal(409, 'EMAIL_NOT_RECEIVED', 'The original of this mail was not received.')
