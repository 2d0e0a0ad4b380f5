import { useMemo } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { isElsewhere, useShellContext } from '#client/shell/shared/ShellContext.ts'
import type { Tree } from '#client/spaces/tree/TreeContext.ts'

/** What the menus and rows of a workspace's places go by. It follows the workspace access around it. */
export function useTreeOf(workspaceId: string) {
  const shell = useShellContext()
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
        if (!isPlainClick || !isElsewhere(shell, workspaceId)) return
        event.preventDefault()
        void shell!.openWorkspace(workspaceId, event.currentTarget.getAttribute('href')!)
      },
    }),
    [workspaceId, canManageSpaces, canDeleteSpaces, canManageLists, canDeleteLists, canEditTasks, shell],
  )
}
