import { useMemo, useSyncExternalStore } from 'react'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { searchWorkspacesToBlock } from '#client/interactions/data.ts'

/** The workspaces that are blocked already: a search without words finds these. */
export function useBlockedNames(workspace_id: string) {
  const { subscribe, getSnapshot } = useMemo(
    () =>
      createLiveAnswer(
        () => searchWorkspacesToBlock({ workspace_id, query: '' }),
        ({ entity }) => entity === 'InteractionSettings',
      ),
    [workspace_id],
  )
  return useSyncExternalStore(subscribe, getSnapshot).answer ?? []
}
