import { useSyncExternalStore } from 'react'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { type DirectoryState, memberDirectories, noDirectory } from '#client/ui/people/memberDirectories.ts'

const nowhere = { subscribe: () => () => {}, getSnapshot: () => noDirectory }

/** The people and teams of a workspace, the active one unless another is named. A new name or photo shows at once. */
export function useMemberDirectory(workspaceId?: string): DirectoryState {
  const active = useActiveWorkspaceId()
  const id = workspaceId ?? active
  const { subscribe, getSnapshot } = id ? memberDirectories.open(id) : nowhere
  return useSyncExternalStore(subscribe, getSnapshot)
}
