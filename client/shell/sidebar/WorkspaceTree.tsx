import { useEffect, useState } from 'react'
import { WorkspaceAccessProvider } from '#client/core/access/WorkspaceAccessProvider.tsx'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'
import { WorkspaceTreeBranch } from '#client/shell/sidebar/WorkspaceTreeBranch.tsx'
import { SpaceTree, TreeSkeleton } from '#client/spaces/shared/SpaceTree.tsx'

/** The spaces of all workspaces in which the person is. Whoever is in one alone sees just its spaces. */
export function WorkspaceTree() {
  const shell = useShellContext()
  const count = shell?.workspaces.length ?? 0
  const mounted = useFewAtATime(count)
  if (!shell) return null
  const { user, workspace: open, workspaces } = shell
  if (count < 2) return open ? <SpaceTree workspaceId={open.id} /> : <TreeSkeleton />
  return workspaces.map((workspace, at) => {
    if (workspace.id === open?.id) return <WorkspaceTreeBranch key={workspace.id} workspace={workspace} />
    if (at >= mounted) return <TreeSkeleton key={workspace.id} />
    return (
      <WorkspaceAccessProvider key={workspace.id} workspace={workspace} user={user}>
        <WorkspaceTreeBranch workspace={workspace} />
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
