import { useEffect, useState } from 'react'
import { WorkspaceAccessProvider } from '#client/core/access/WorkspaceAccessProvider.tsx'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useText } from '#client/shell/sidebar/copy.ts'
import { WorkspaceTreeBranch } from '#client/shell/sidebar/WorkspaceTreeBranch.tsx'
import { OpenTasksContext } from '#client/spaces/shared/OpenTasksContext.ts'
import { SpaceTree, TreeSkeleton } from '#client/spaces/shared/SpaceTree.tsx'
import { type Shell, useShellContext } from '#client/ui/frame/ShellContext.ts'
import { useWorkOverview } from '#client/ui/frame/useWorkOverview.ts'
import { KeptRoom } from '#client/ui/loaders/KeptRoom.tsx'

/** The spaces of all workspaces in which the person is. Whoever is in one alone sees just its spaces. */
export function WorkspaceTree() {
  const t = useText()
  const shell = useShellContext()
  const { overview } = useWorkOverview()
  const mounted = useFewAtATime(shell?.workspaces.length ?? 0)
  if (!shell) return null
  const { workspace, workspaces, isNowhere } = shell
  if (isNowhere) return <p className="tree-nothing">{t('There are no spaces yet.')}</p>
  return (
    <OpenTasksContext value={overview?.openTasks}>
      <KeptRoom name={`workspaces:${getActiveWorkspaceId()}`} isWaiting={!workspace || mounted < workspaces.length}>
        {workspaces.length > 1 ? (
          <Branches {...shell} mounted={mounted} />
        ) : workspace ? (
          <SpaceTree workspaceId={workspace.id} />
        ) : (
          <TreeSkeleton />
        )}
      </KeptRoom>
    </OpenTasksContext>
  )
}

function Branches({ user, workspace: open, workspaces, mounted }: Shell & { mounted: number }) {
  return workspaces.map((workspace, at) => {
    if (at >= mounted && workspace.id !== open?.id) return <TreeSkeleton key={workspace.id} />
    // Around the open one it is the same as around the page, but so its rows stay when the person goes to another.
    return (
      <WorkspaceAccessProvider key={workspace.id} workspace={workspace} user={user}>
        <WorkspaceTreeBranch workspace={workspace} isCurrent={workspace.id === open?.id} />
      </WorkspaceAccessProvider>
    )
  })
}

/** How many of the others may be there by now: each reads its spaces, and all at once would hold up the page. */
function useFewAtATime(count: number) {
  const [mounted, setMounted] = useState(1)
  useEffect(() => {
    if (mounted >= count) return
    const timer = setTimeout(() => setMounted(mounted + 2), 120)
    return () => clearTimeout(timer)
  }, [mounted, count])
  return mounted
}
