import { useSyncExternalStore } from 'react'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'

function followWorkspace(listener: () => void) {
  window.addEventListener('active-workspace-changed', listener)
  return () => window.removeEventListener('active-workspace-changed', listener)
}

/** The workspace that this tab works in, or an empty text. */
export const useActiveWorkspaceId = () => useSyncExternalStore(followWorkspace, getActiveWorkspaceId)
