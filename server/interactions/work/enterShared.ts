import type { RecordOf } from '#common/core/records.ts'
import { interactionSpaceId } from '#common/interactions/places.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Caller } from '#server/core/reach/callers.ts'

/**
 * The same work in the workspace that holds the shared space, whichever side the caller is on. It goes beyond their rights there:
 * whoever calls this has asked what the interaction lets them do.
 */
export function enterShared(c: Changing, interaction: RecordOf<'Interaction'>) {
  const { isPartner: _isPartner, ...caller } = c.caller
  const inside: Caller = {
    ...caller,
    workspace: interaction.sender_workspace_id,
    isOwner: true,
    isSystem: true,
    standing: 'MANAGE',
    permissions: { '*': true },
    closed: new Set(),
    asker: c.caller,
  }
  return { inside: c.as(inside), space_id: interactionSpaceId(interaction) }
}
export type Shared = ReturnType<typeof enterShared>
