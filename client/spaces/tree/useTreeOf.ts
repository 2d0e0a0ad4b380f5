import { useContext, useMemo } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { type Tree, TreeContext } from '#client/spaces/tree/TreeContext.ts'
import { isElsewhere, useShellContext } from '#client/ui/frame/ShellContext.ts'
import { WORKSPACE_URL_PARAMETER } from '#common/core/inWorkspace.ts'

/** What the menus and rows of a workspace's places go by. It follows the workspace access around it. */
export function useTreeOf(workspaceId: string) {
  const shell = useShellContext()
  const { canManageSpaces, canDeleteSpaces, canManageLists, canDeleteLists, canEditTasks } = useWorkspaceAccess()
  const around = useContext(TreeContext)?.shownIn
  return useMemo<Tree>(
    () => ({
      workspaceId,
      shownIn: around ?? workspaceId,
      canManageSpaces,
      canDeleteSpaces,
      canManageLists,
      canDeleteLists,
      canEditTasks,
      isOpen: shell?.workspace?.id === workspaceId,
      addressOf: (page, query) =>
        createPageUrl(page, {
          ...query,
          ...(isElsewhere(shell, workspaceId) && { [WORKSPACE_URL_PARAMETER]: workspaceId }),
        }),
      follow(event) {
        const isPlainClick = !(event.metaKey || event.ctrlKey || event.shiftKey || event.altKey)
        if (!isPlainClick || !isElsewhere(shell, workspaceId)) return
        event.preventDefault()
        const { pathname, searchParams } = new URL(event.currentTarget.href)
        searchParams.delete(WORKSPACE_URL_PARAMETER)
        void shell!.openWorkspace(workspaceId, `${pathname}?${searchParams}`)
      },
    }),
    [workspaceId, around, canManageSpaces, canDeleteSpaces, canManageLists, canDeleteLists, canEditTasks, shell],
  )
}
