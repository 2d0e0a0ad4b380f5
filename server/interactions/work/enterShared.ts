import type { RecordOf } from '#common/core/records.ts'
import { interactionSpaceId } from '#common/interactions/places.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Caller } from '#server/core/reach/callers.ts'

/**
 * The same work in one of the two workspaces, whichever side the caller is on. It goes beyond their rights there: whoever calls this has
 * asked what the interaction lets them do.
 */
export function enterSide(c: Changing, workspace: string) {
  const { isPartner: _isPartner, ...caller } = c.caller
  const inside: Caller = {
    ...caller,
    workspace,
    isOwner: true,
    isSystem: true,
    standing: 'MANAGE',
    permissions: { '*': true },
    closed: new Set(),
    asker: c.caller,
  }
  return c.as(inside)
}

/** In the one that holds the shared space. */
export const enterShared = (c: Changing, interaction: RecordOf<'Interaction'>) => ({
  inside: enterSide(c, interaction.sender_workspace_id),
  space_id: interactionSpaceId(interaction),
})
export type Shared = ReturnType<typeof enterShared>
