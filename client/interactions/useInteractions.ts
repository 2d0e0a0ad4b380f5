import { useMemo, useSyncExternalStore } from 'react'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { getInteraction, listInteractions } from '#client/interactions/data.ts'

const concerns = ({ entity }: EntityChangeEvent) =>
  ['Interaction', 'InteractionProposal', 'WorkspaceMembership'].includes(entity)

/** What a workspace has agreed on with others, or is about to, in step with what both sides do. */
export function useInteractions(workspace_id: string) {
  const { subscribe, getSnapshot, reload } = useMemo(
    () => createLiveAnswer(() => listInteractions({ workspace_id }), concerns),
    [workspace_id],
  )
  return { ...useSyncExternalStore(subscribe, getSnapshot), reload }
}

/** One of them, with all that was ever proposed. */
export function useInteraction(id: string, workspace_id: string) {
  const { subscribe, getSnapshot, reload } = useMemo(
    () => createLiveAnswer(() => getInteraction({ id, workspace_id }), concerns),
    [id, workspace_id],
  )
  return { ...useSyncExternalStore(subscribe, getSnapshot), reload }
}
