import '#server/usage/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const smsCredentialsMissing = refusal(400, 'SMS_CREDENTIALS', 'Enter what opens the account.')
export const otherSmsAccount = refusal(
  409,
  'SMS_OTHER_ACCOUNT',
  'This opens another account. Connect that as a new panel.',
)
export const tooManySmsPanels = refusal(409, 'SMS_TOO_MANY_PANELS', 'There can be {0} of these at most.')
