import { type ReactNode, useSyncExternalStore } from 'react'
import { WorkspaceAccessProvider } from '#client/core/access/WorkspaceAccessProvider.tsx'
import { useRecord } from '#client/core/data/useRecord.ts'
import { followWorkspace } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'

/** Tells every page what the signed-in person may do in the workspace that this tab is in. */
export function ActiveWorkspaceAccess({ children }: { children: ReactNode }) {
  const { user } = useAuth()
  const id = useSyncExternalStore(followWorkspace, getActiveWorkspaceId)
  const { record, isLoading, error, reload } = useRecord('Workspace', user && id)
  return (
    <WorkspaceAccessProvider
      workspace={record ?? (user && id ? { id } : null)}
      user={user}
      workspaceLoading={isLoading}
      workspaceError={!record && !!error}
      onRetryWorkspace={reload}
    >
      {children}
    </WorkspaceAccessProvider>
  )
}
