import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { getInteraction, listInteractions } from '#client/interactions/data.ts'

const concerns = ({ entity }: EntityChangeEvent) =>
  ['Interaction', 'InteractionProposal', 'WorkspaceMembership'].includes(entity)

/** What a workspace has agreed on with others, or is about to, in step with what both sides do. */
export const useInteractions = (workspace_id: string) =>
  useAnswer(() => listInteractions({ workspace_id }), concerns, workspace_id)

/** One of them, with all that was ever proposed. */
export const useInteraction = (id: string, workspace_id: string) =>
  useAnswer(() => getInteraction({ id, workspace_id }), concerns, `${id} ${workspace_id}`)
