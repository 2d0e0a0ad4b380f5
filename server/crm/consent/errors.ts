import '#server/crm/consent/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const contactGone = refusal(
  409,
  'CRM_CONTACT_GONE',
  'The customer does not have this number or address any more.',
)
export const nothingForAll = refusal(
  400,
  'CRM_CONSENT_INVALID',
  'Consent counts for one purpose. Choose service or marketing.',
)
export const resubscriptionNeeded = refusal(
  409,
  'CRM_RESUBSCRIPTION_NEEDED',
  'Somebody has opted out at this number or address. An owner or admin can review whether messages may go there again.',
)
export const instructedTooEarly = refusal(
  400,
  'CRM_INSTRUCTION_TOO_EARLY',
  'The customer must have asked for it after their last opt-out, and not in the future.',
)
