import { refusal } from '#server/core/errors.ts'

export const priceMissing = refusal(
  400,
  'PRICE_MISSING',
  'Say how much people pay, as a whole amount, or which field says so.',
)
export const noFormList = refusal(409, 'NO_FORM_LIST', 'Forms lie in form lists only.')
