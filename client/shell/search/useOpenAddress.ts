import { useNavigate } from 'react-router'
import { isElsewhere, useShellContext } from '#client/ui/frame/ShellContext.ts'

/** Goes to an address. What lies in another workspace opens that one first, and answers whether the server allows it. */
export function useOpenAddress() {
  const navigate = useNavigate()
  const shell = useShellContext()
  return async (address: string, workspaceId?: string | null, state?: object) => {
    if (isElsewhere(shell, workspaceId)) return shell!.openWorkspace(workspaceId!, address)
    await navigate(address, { state })
    return true
  }
}
