import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useHasTasks } from '#client/ui/frame/useHasTasks.ts'

/** Whether the person begins channels in the open workspace, and groups, which are private ones. */
export function useMayCreateChannels() {
  const { isGuest, isIntern } = useWorkspaceAccess()
  return useHasTasks() && !isGuest && !isIntern
}
