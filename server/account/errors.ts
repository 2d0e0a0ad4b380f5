import { refusal } from '#server/core/errors.ts'

export const addressNotConfirmed = refusal(
  409,
  'NOT_VERIFIED',
  'Your company’s sign-on did not confirm an address of your company.',
)
export const noAccount = refusal(
  403,
  'NO_ACCOUNT',
  'There is no account for this address yet. Please ask for an invitation.',
)
export const noSignOn = refusal(
  404,
  'NO_SIGN_ON',
  'Your company has no sign-on here. Please sign in with your password.',
)
export const passwordRequired = refusal(400, 'PASSWORD_REQUIRED', 'Enter your current password')
export const samePassword = refusal(400, 'SAME_PASSWORD', 'The new password must differ from the current one.')
export const signOnEnded = refusal(400, 'SIGN_ON_ENDED', 'This attempt has ended. Please begin again.')
export const signOnRequired = refusal(
  403,
  'SIGN_ON_REQUIRED',
  'Your workspace wants you to sign in with your company’s sign-on.',
)
export const signOnSilent = refusal(
  409,
  'SIGN_ON_SILENT',
  'Your company’s sign-on does not answer. Please try again later.',
)
export const soleOwner = refusal(
  409,
  'SOLE_OWNER',
  'Others work in a workspace that only you own. Hand it over first, and then delete your account again.',
)
export const wrongPassword = refusal(400, 'WRONG_PASSWORD', 'The current password is wrong.')
export const signInRefused = refusal(401, 'SIGN_IN_REFUSED', 'The email address or the password is wrong.')
