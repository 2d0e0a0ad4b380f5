import '#server/crm/messaging/channels/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const channelInUse = refusal(409, 'CRM_CHANNEL_IN_USE', '“{0}” uses this account already.')
export const channelUnknown = refusal(
  409,
  'CRM_CHANNEL_UNKNOWN',
  'The service lets us in, but does not know this account. Please check its id.',
)
export const credentialsMissing = refusal(400, 'CRM_CHANNEL_CREDENTIALS', 'Enter what opens the account.')
export const fileUnavailable = refusal(409, 'CRM_CHANNEL_FILE', 'This file is unavailable.')
export const tooManyChannels = refusal(409, 'CRM_TOO_MANY', 'There can be {0} of these at most.')
