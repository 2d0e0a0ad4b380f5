import { refusal } from '#server/core/errors.ts'

// Keys

export const vaultExists = refusal(409, 'VAULT_EXISTS', 'You have a vault already. Open it with its master password.')
export const noVault = refusal(409, 'VAULT_MISSING', 'Set up your vault first.')
export const noVaultOfTheirs = refusal(404, 'VAULT_KEY_MISSING', 'This person has no vault yet.')
export const recoveryKeyEnded = refusal(
  409,
  'VAULT_RECOVERY_KEY_ENDED',
  'You have confirmed another recovery key since. This one does not work any more.',
)
export const recoveryNotApproved = refusal(
  409,
  'VAULT_RECOVERY_NOT_APPROVED',
  'This recovery is not approved, or its time is over. Please ask again.',
)
export const noRecoveryRequest = refusal(
  409,
  'VAULT_RECOVERY_NOT_REQUESTED',
  'This person does not ask for a recovery. They begin it in their vault, with their recovery key.',
)
export const othersDecide = refusal(
  403,
  'VAULT_RECOVERY_BY_OTHERS',
  'Another administrator has to approve the recovery of your own vault.',
)

// Items

export const itemChanged = refusal(
  409,
  'VAULT_ITEM_CHANGED',
  'Somebody has changed this item in the meantime. Please look at it again.',
)
export const notInTrash = refusal(409, 'VAULT_ITEM_NOT_TRASHED', 'Move the item to the trash first.')
export const vaultFull = refusal(409, 'VAULT_FULL', 'Your vault is full. Delete something from its trash first.')

// Sharing

export const onlyWithinWorkspace = refusal(
  409,
  'VAULT_ITEM_OF_WORKSPACE',
  'A company item can only be shared within its workspace.',
)
export const noColleague = refusal(
  409,
  'VAULT_NO_COLLEAGUE',
  'Vault items can only be shared with members of a workspace to which both of you belong.',
)
export const requestIsOver = refusal(409, 'VAULT_REQUEST_OVER', 'This request was decided already.')
