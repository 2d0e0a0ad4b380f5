import { refusal } from '#server/core/errors.ts'

export const accountExists = refusal(409, 'ACCOUNT_EXISTS', '{0} already has a Ririda account. Invite them instead.')
export const alreadyMember = refusal(409, 'ALREADY_MEMBER', '{0} is already in this workspace.')
export const mayNotInviteGuests = refusal(
  403,
  'FORBIDDEN',
  'This person is not in the workspace, and you may not invite guests.',
)
export const noStartingPassword = refusal(
  409,
  'NO_STARTING_PASSWORD',
  'Set the password for new accounts of this workspace first.',
)
export const notAMember = refusal(409, 'NOT_A_MEMBER', 'Only an active member of the workspace can become its owner.')
export const notYourAccount = refusal(
  403,
  'NOT_YOUR_ACCOUNT',
  'Only the person can change this password: the account is their own.',
)
export const otherAccount = refusal(
  403,
  'OTHER_ACCOUNT',
  'This invitation is for {0}. Please sign in with that address.',
)
export const ownerStays = refusal(403, 'OWNER_STAYS', 'The owner of the workspace stays.')
export const personMayMore = refusal(403, 'FORBIDDEN', 'This person may do more here than you.')
export const sharedTeam = refusal(409, 'SHARED_TEAM', 'This team came with a partner’s workspace, and changes there.')
export const tooManyWorkspaces = refusal(
  409,
  'TOO_MANY_WORKSPACES',
  'You have made {0} workspaces, and one account can make no more. Please use one of these.',
)
export const teamOpensMore = refusal(
  403,
  'TEAM_OPENS_MORE',
  'This team reaches more than you do: somebody else has to add you to it.',
)
