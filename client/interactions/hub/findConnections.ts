import type { ConnectionFilter } from '#client/interactions/hub/ConnectionHub.tsx'
import { partnerOf } from '#client/interactions/partnerOf.ts'
import { foldLetters } from '#common/core/words.ts'
import type { Interaction } from '#common/interactions/functions.ts'
import { isRequest } from '#common/interactions/terms.ts'

interface Wanted {
  workspaceId: string
  filter: ConnectionFilter
  search: string
}

/** The connections that fit, those first that wait for an answer of this workspace. */
export function findConnections(items: readonly Interaction[], { workspaceId, filter, search }: Wanted): Interaction[] {
  const words = foldLetters(search.trim())
  const isShown = (interaction: Interaction) =>
    (filter === 'all' || (filter === 'active' ? interaction.status === 'ACTIVE' : isRequest(interaction))) &&
    foldLetters(`${interaction.name} ${partnerOf(interaction, workspaceId).name}`).includes(words)
  const waits = ({ capabilities }: Interaction) => Number(capabilities.can_respond)
  return items.filter(isShown).toSorted((one, other) => waits(other) - waits(one))
}
