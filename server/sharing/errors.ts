import { refusal } from '#server/core/errors.ts'

export const accessDecided = refusal(409, 'ACCESS_DECIDED', 'Somebody has decided this already.')
export const accessInherited = refusal(
  409,
  'ACCESS_INHERITED',
  'Change who reaches the place around it before you open this to everybody.',
)
export const accessKept = refusal(409, 'ACCESS_KEPT', 'This access cannot be changed here.')
export const accessUsed = refusal(409, 'ACCESS_USED', 'This permission is no longer there. Please ask again.')
export const invitationWaits = refusal(409, 'INVITATION_WAITS', 'Accept the invitation that was mailed to you first.')
export const publicLinksClosed = refusal(
  403,
  'PUBLIC_LINKS_CLOSED',
  'The owner of this workspace does not allow public links.',
)
export const itemAccessRequestsDisabled = refusal(
  403,
  'ITEM_ACCESS_REQUESTS_DISABLED',
  'The workspace owner has disabled requests for this action.',
)
