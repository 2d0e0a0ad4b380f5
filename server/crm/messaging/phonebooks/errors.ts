import '#server/crm/messaging/phonebooks/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const noPhonebook = refusal(
  409,
  'PHONEBOOK_MISSING',
  'The account has no such phone book. Please check both ids.',
)
export const noPhonebooks = refusal(409, 'PHONEBOOK_UNSUPPORTED', 'This provider has no phone books that we can write.')
export const tooManyPhonebooks = refusal(409, 'PHONEBOOK_TOO_MANY', 'There can be {0} of these at most.')
export const phonebookClosed = refusal(
  409,
  'PHONEBOOK_CLOSED',
  'Nobody writes into this phone book now. An admin can verify it anew.',
)
export const phonebookTooLong = refusal(
  409,
  'PHONEBOOK_TOO_LONG',
  'This phone book has more than {0} entries. Please bring it along as a file.',
)
export const writtenAlready = refusal(
  409,
  'PHONEBOOK_BUSY',
  'This number is on its way there already. Please wait for what comes of that.',
)
export const operationLeft = refusal(409, 'PHONEBOOK_LEFT', 'This has left already. See what the provider says of it.')
export const vaultItemChanged = refusal(
  409,
  'VAULT_SOURCE_CHANGED',
  'The source changed. Unlock the original Vault item again.',
)
