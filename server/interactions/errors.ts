import { refusal } from '#server/core/errors.ts'

export const alreadySent = refusal(409, 'ALREADY_SENT', 'This task was sent there before, and is not done yet.')
export const expired = refusal(409, 'EXPIRED', 'This request has expired.')
export const interactionAdminNeeded = refusal(
  400,
  'INTERACTION_ADMIN_NEEDED',
  'Keep at least one interaction admin for your workspace.',
)
export const interactionChanged = refusal(
  409,
  'STALE',
  'This changed while you were looking at it. Please refresh and try again.',
)
export const interactionForbidden = refusal(
  403,
  'INTERACTION_FORBIDDEN',
  'You do not have permission to do this for your workspace.',
)
export const interactionOpen = refusal(409, 'INTERACTION_OPEN', 'An open request to this workspace already exists.')
export const interactionRefused = refusal(403, 'INTERACTION_REFUSED', 'This workspace is not accepting requests.')
export const interactionState = refusal(
  409,
  'INTERACTION_STATE',
  'This interaction cannot be updated in its current state.',
)
export const notAgreed = refusal(403, 'NOT_AGREED', '{0}')
export const notThere = refusal(403, 'NOT_THERE', 'You can only add people here who can open this already.')
export const sharedSpace = refusal(409, 'SHARED_SPACE', 'A partner works in this space too. End the connection first.')
export const sharedStorageFull = refusal(
  409,
  'SHARED_STORAGE_FULL',
  'The files exceed the storage limit of this connection.',
)
export const workspaceNotFound = refusal(404, 'NOT_FOUND', 'The workspace was not found.')
