import { useOptionalWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { hasPermission } from '#common/access/permissions.ts'

/** Whether the person may write emails in this workspace. What leads there is left out for all others. */
export function useMaySendEmail() {
  const access = useOptionalWorkspaceAccess()
  return !!access && (access.isOwner || hasPermission(access.permissions, 'email.send'))
}
