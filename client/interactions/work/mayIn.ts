import { normalizeEmail } from '#common/access/principals.ts'
import type { Interaction } from '#common/interactions/functions.ts'
import { hasInteractionPermission, type InteractionPermissionKey } from '#common/interactions/participants.ts'

interface Side {
  workspaceId: string
  email: string | undefined
}

/** Whether somebody may do something in an interaction, on this side of it. The server decides by the same rule. */
export function mayIn(
  { participants, terms }: Interaction,
  { workspaceId, email }: Side,
  key: InteractionPermissionKey,
) {
  const self = participants.find(
    ({ workspace_id, user_email }) => workspace_id === workspaceId && user_email === normalizeEmail(email),
  )
  return !!self && hasInteractionPermission(key, self, terms)
}
