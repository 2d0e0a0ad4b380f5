import { useMemo } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'
import type { Tree } from '#client/spaces/tree/TreeContext.ts'

/** What the menus and rows of a workspace's places go by. It follows the workspace access around it. */
export function useTreeOf(workspaceId: string) {
  const shell = useShellContext()
  const openWorkspace = shell?.openWorkspace
  const isOwn = !!shell?.workspaces.some(({ id }) => id === workspaceId)
  const { canManageSpaces, canDeleteSpaces, canManageLists, canDeleteLists, canEditTasks } = useWorkspaceAccess()
  return useMemo<Tree>(
    () => ({
      workspaceId,
      canManageSpaces,
      canDeleteSpaces,
      canManageLists,
      canDeleteLists,
      canEditTasks,
      follow(event) {
        const isPlainClick = !(event.metaKey || event.ctrlKey || event.shiftKey || event.altKey)
        // What a partner shares is there without going anywhere.
        if (!isPlainClick || !openWorkspace || !isOwn || workspaceId === getActiveWorkspaceId()) return
        event.preventDefault()
        void openWorkspace(workspaceId, event.currentTarget.getAttribute('href')!)
      },
    }),
    [workspaceId, canManageSpaces, canDeleteSpaces, canManageLists, canDeleteLists, canEditTasks, openWorkspace, isOwn],
  )
}
