import { refusal } from '#server/core/errors.ts'

export const answersRefused = refusal(400, 'ANSWERS_REFUSED', 'Some answers are missing or can not be read: {0}.')
export const priceChanged = refusal(
  409,
  'PRICE_CHANGED',
  'The price has changed in the meantime, so nothing was sent. Look at it, and send the form again.',
)
export const formRests = refusal(409, 'FORM_RESTS', 'The process that this form begins rests now.')
export const formNeedsAccount = refusal(403, 'FORM_NEEDS_ACCOUNT', 'Sign in to fill in this form.')
export const publicFormsBlocked = refusal(403, 'PUBLIC_SHARING_BLOCKED', 'The workspace owner allows no public links.')
