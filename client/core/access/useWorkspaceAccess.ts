import { createContext, useContext } from 'react'
import type { WorkspaceAccess } from '#common/access/workspaceAccess.ts'

export interface CurrentAccess extends WorkspaceAccess {
  /** The person may use the simple view. */
  simpleViewAvailable: boolean
  accountId?: string
  /** Nobody knows yet what the person may do. */
  loading: boolean
  /** What decides about access could not be read. */
  error: boolean
  /** Reads it again. */
  reload: () => void
}

export const WorkspaceAccessContext = createContext<CurrentAccess | null>(null)

/** What the signed-in person may do in the workspace, or null where no workspace is open. */
export const useOptionalWorkspaceAccess = () => useContext(WorkspaceAccessContext)

/** What the signed-in person may do in the workspace. */
export function useWorkspaceAccess() {
  const access = useOptionalWorkspaceAccess()
  if (!access) throw new Error('useWorkspaceAccess must be used within a WorkspaceAccessProvider')
  return access
}
