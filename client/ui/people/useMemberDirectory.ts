import { useSyncExternalStore } from 'react'
import { followWorkspace } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { type DirectoryState, memberDirectories, noDirectory } from '#client/ui/people/memberDirectories.ts'

const nowhere = { subscribe: () => () => {}, getSnapshot: () => noDirectory }

/** The people and teams of a workspace, the active one unless another is named. A new name or photo shows at once. */
export function useMemberDirectory(workspaceId?: string): DirectoryState {
  const active = useSyncExternalStore(followWorkspace, getActiveWorkspaceId)
  const id = workspaceId ?? active
  const { subscribe, getSnapshot } = id ? memberDirectories.open(id) : nowhere
  return useSyncExternalStore(subscribe, getSnapshot)
}
