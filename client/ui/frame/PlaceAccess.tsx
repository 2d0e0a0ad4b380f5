import { type ReactNode, useMemo } from 'react'
import { useWorkspaceAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { WorkspaceAccessProvider } from '#client/core/access/WorkspaceAccessProvider.tsx'
import { isElsewhere, isOfPartner, useShellContext } from '#client/ui/frame/ShellContext.ts'
import { computeWorkspaceAccess } from '#common/access/workspaceAccess.ts'

interface PlaceAccessProps {
  /** In which workspace the place lies. */
  workspaceId: string | null | undefined
  children: ReactNode
}

/**
 * Around a space, a folder or a list, and around a dialog about one. What is drawn inside goes by what the person may do where it
 * lies: perhaps in another of their workspaces, or in that of a partner, whose shared places stand among a workspace's own. Whoever
 * runs that one is a visitor there.
 */
export function PlaceAccess({ workspaceId, children }: PlaceAccessProps) {
  const own = useWorkspaceAccess()
  const shell = useShellContext()
  const user = shell?.user
  const isPartners = workspaceId !== own.workspace?.id && isOfPartner(shell, workspaceId)
  const access = useMemo(() => {
    if (!isPartners || !user) return own
    const visitor = computeWorkspaceAccess({ workspace: { id: workspaceId }, user }, user.access_settings)
    const { canEditTasks } = own // which goes along with the person
    return { ...own, ...visitor, canEditTasks, permissions: { 'tasks.edit': canEditTasks } }
  }, [isPartners, own, user, workspaceId])
  const isTheirs = workspaceId !== own.workspace?.id && isElsewhere(shell, workspaceId)
  if (isTheirs)
    return (
      <WorkspaceAccessProvider workspace={shell!.workspaces.find(({ id }) => id === workspaceId)} user={user}>
        {children}
      </WorkspaceAccessProvider>
    )
  return <WorkspaceAccessContext value={access}>{children}</WorkspaceAccessContext>
}
