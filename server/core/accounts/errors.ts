import { refusal } from '#server/core/errors.ts'

export const accountDisabled = refusal(
  403,
  'ACCOUNT_DISABLED',
  'This account is disabled. Please ask whoever runs your workspace.',
)
/** The same for whoever is signed in. */
export const disabledMeanwhile = refusal(
  401,
  'SESSION_DISABLED',
  'This account is disabled. Please ask whoever runs your workspace.',
)
export const accountExists = refusal(
  409,
  'ACCOUNT_EXISTS',
  'This address already has a Ririda account. Please sign in.',
)
export const accountRestricted = refusal(
  403,
  'ACCOUNT_RESTRICTED',
  'Please do first what Ririda asks of you after signing in.',
)
export const addressTaken = refusal(409, 'ADDRESS_TAKEN', 'Another account has this address.')
export const codeTooSoon = refusal(429, 'CODE_TOO_SOON', 'Please wait a moment before you ask for another code.')
export const handleTaken = refusal(409, 'HANDLE_TAKEN', 'Somebody else has this @ID. Please choose another one.')
export const stepUpRequired = refusal(403, 'STEP_UP_REQUIRED', 'Verify a code again before changing security settings')
export const tooManyAttempts = refusal(
  429,
  'TOO_MANY_ATTEMPTS',
  'There were too many attempts. Please try again in 15 minutes.',
)
export const tooManyPeople = refusal(
  429,
  'TOO_MANY_PEOPLE',
  'These are too many people at once. Please go on in 15 minutes.',
)
export const tooManyCodes = refusal(
  429,
  'TOO_MANY_CODES',
  'Too many codes were asked for today. Please try again tomorrow.',
)
export const wrongCode = refusal(400, 'WRONG_CODE', 'Verification code is invalid or expired')
export const wrongHandle = refusal(
  400,
  'WRONG_HANDLE',
  'An @ID has 3 to 32 letters from a to z, digits, dots and underscores, and begins with a letter.',
)
