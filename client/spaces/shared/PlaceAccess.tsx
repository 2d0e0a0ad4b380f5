import { type ReactNode, useMemo } from 'react'
import { useWorkspaceAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'
import { computeWorkspaceAccess } from '#common/access/workspaceAccess.ts'

interface PlaceAccessProps {
  /** In which workspace the place lies. */
  workspaceId: string | null | undefined
  children: ReactNode
}

/**
 * Around a space, a folder or a list. One that a partner shares stands among a workspace's own, but whoever runs that workspace
 * is a visitor there: what is drawn inside goes by this.
 */
export function PlaceAccess({ workspaceId, children }: PlaceAccessProps) {
  const own = useWorkspaceAccess()
  const shell = useShellContext()
  const user = shell?.user
  const isPartners =
    !!workspaceId &&
    workspaceId !== own.workspace?.id &&
    !!shell?.workspace &&
    !shell.workspaces.some(({ id }) => id === workspaceId)
  const access = useMemo(() => {
    if (!isPartners || !user) return own
    const visitor = computeWorkspaceAccess({ workspace: { id: workspaceId }, user }, user.access_settings)
    const { canEditTasks } = own // which goes along with the person
    return { ...own, ...visitor, canEditTasks, permissions: { 'tasks.edit': canEditTasks } }
  }, [isPartners, own, user, workspaceId])
  return <WorkspaceAccessContext value={access}>{children}</WorkspaceAccessContext>
}
