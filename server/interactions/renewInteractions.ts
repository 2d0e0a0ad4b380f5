import { isDeepStrictEqual } from 'node:util'
import { interactionOfSpace } from '#common/interactions/places.ts'
import { isInForce } from '#common/interactions/terms.ts'
import type { Changing, Follower } from '#server/core/feature.ts'
import { renewParticipants } from '#server/interactions/colleagues.ts'
import { sharedSpace } from '#server/interactions/errors.ts'
import { keepShared, withdrawStrangers } from '#server/interactions/keepShared.ts'

/** What both sides work in is not deleted from under one of them. Anything may go once the interaction has ended. */
export const keepSharedSpaces: Follower = async (changes, c) => {
  for (const { id, action, workspaceId } of changes) {
    const interaction = action === 'deleted' && interactionOfSpace(id)
    if (!interaction) continue
    const [known] = await c.systemIn(workspaceId).list('Interaction', { query: { id: interaction }, limit: 1 })
    if (known && isInForce(known)) throw sharedSpace()
  }
}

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

/** What lay in Deleted items when people of a partner left comes back without them. */
export async function leaveStrangersOut(_: string[], c: Changing) {
  for (const interaction of await c.asSystem.list('Interaction', { limit: 10_000 }))
    await withdrawStrangers(c, interaction, interaction.former_participants ?? [], c.caller.workspace)
}
