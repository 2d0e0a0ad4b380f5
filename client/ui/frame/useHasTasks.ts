import { pageAccessGuard } from '#client/core/access/pageAccess.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'

/** Whether the person has tasks here. Some are in no workspace, and some only for its mail. */
export function useHasTasks() {
  const access = useWorkspaceAccess()
  const isNowhere = useShellContext()?.isNowhere
  return !isNowhere && pageAccessGuard('MyTasks', access).mode !== 'role'
}
