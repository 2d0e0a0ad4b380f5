import { refusal } from '#server/core/errors.ts'

export const noMailHost = refusal(409, 'NO_MAIL_HOST', 'This server hosts no mailboxes now.')
export const wrongLocalPart = refusal(
  400,
  'WRONG_ADDRESS_NAME',
  'An address begins with Latin letters and digits, with single dots, hyphens or underscores between them.',
)
export const addressTaken = refusal(409, 'ADDRESS_TAKEN', 'The address {0} is taken.')
export const tooManyAddresses = refusal(409, 'TOO_MANY_ADDRESSES', 'A workspace can have up to {0} addresses.')
