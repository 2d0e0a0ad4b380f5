import '#server/crm/messaging/texts/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const tooManyDefinitions = refusal(409, 'SMS_TOO_MANY_DEFINITIONS', 'An account can have {0} of these.')
export const patternGone = refusal(
  409,
  'SMS_PATTERN_GONE',
  'The text or the line of this pattern is gone. Look at the pattern again.',
)
export const patternUnfit = refusal(
  409,
  'SMS_PATTERN_UNFIT',
  'This provider takes no patterns of its own. Let the text itself leave.',
)
export const voiceUnfit = refusal(409, 'SMS_VOICE_UNFIT', 'This provider reads no texts aloud.')
export const periodWrong = refusal(400, 'SMS_PERIOD', 'The end comes after the beginning.')
export const textConsentMissing = refusal(
  409,
  'SMS_CONSENT_MISSING',
  'Nothing says that the customer agrees to such texts. Note their consent first.',
)
export const noNumber = refusal(
  409,
  'SMS_RECIPIENT_INELIGIBLE',
  'The customer has no mobile number to which such texts may go, or has several.',
)
