import { refusal } from '#server/core/errors.ts'

export const emailNotVerified = refusal(409, 'NOT_VERIFIED', 'Please verify your email address first.')
export const mobileNotVerified = refusal(409, 'NOT_VERIFIED', 'Please verify your mobile number first.')
export const noDevice = refusal(400, 'NO_DEVICE', 'This device takes no notifications yet.')
export const pushRefused = refusal(
  409,
  'PUSH_REFUSED',
  'The push service of this device refuses messages from this server.',
)
export const pushSilent = refusal(
  409,
  'PUSH_SILENT',
  'The push service of this device does not answer. Please try again later.',
)
export const notificationsNotConfigured = refusal(
  409,
  'NOT_CONFIGURED',
  'This server can not send notifications in this way yet.',
)
export const textsUsedUp = refusal(409, 'SMS_USED_UP', 'Your workspace has used up its text messages of this month.')
