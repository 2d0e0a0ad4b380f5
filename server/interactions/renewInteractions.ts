import { isDeepStrictEqual } from 'node:util'
import { isInForce } from '#common/interactions/terms.ts'
import type { Follower } from '#server/core/feature.ts'
import { renewParticipants } from '#server/interactions/shared/colleagues.ts'
import { keepShared } from '#server/interactions/shared/keepShared.ts'

/** Whoever joins, leaves or gets another role does so in what their workspace shares with others, too, and at once. */
export const renewInteractions: Follower = async (changes, c) => {
  for (const workspace of new Set(changes.map(({ workspaceId }) => workspaceId))) {
    const inside = c.systemIn(workspace)
    for (const interaction of await inside.list('Interaction', { limit: 10_000 })) {
      if (!isInForce(interaction)) continue
      const { id, terms, participants: before } = interaction
      const others = before.filter(({ workspace_id }) => workspace_id !== workspace)
      const own = before.filter(({ workspace_id }) => workspace_id === workspace)
      const renewed = await renewParticipants(c, workspace, terms, own)
      const participants = isDeepStrictEqual(own, renewed) ? before : [...others, ...renewed]
      if (participants !== before) await inside.update('Interaction', id, { participants })
      await keepShared(c, { ...interaction, participants }, before)
    }
  }
}
