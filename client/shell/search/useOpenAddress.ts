import { useNavigate } from 'react-router'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'

/** Goes to an address. What lies in another workspace opens that one first, and answers whether the server allows it. */
export function useOpenAddress() {
  const navigate = useNavigate()
  const shell = useShellContext()
  return async (address: string, workspaceId?: string | null, state?: object) => {
    if (shell && workspaceId && workspaceId !== getActiveWorkspaceId()) return shell.openWorkspace(workspaceId, address)
    await navigate(address, { state })
    return true
  }
}
