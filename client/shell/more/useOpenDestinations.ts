/*
 * Gathers access, operator role and workspace once through hooks and returns a plain filter over
 * destinations. An entry has to pass every check; one failure hides it.
 */
import { useOperatorRole } from '#client/console/shared/useOperatorRole.ts'
import { pageAccessGuard } from '#client/core/access/pageAccess.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import type { Destination } from '#client/shell/more/destinations.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { mayOperate } from '#common/access/operators.ts'

/** Answers which of these places there are, and are open to the person. */
export function useOpenDestinations() {
  const access = useWorkspaceAccess()
  const role = useOperatorRole()
  const { user, workspace } = useShellContext()!
  const isStaffWorkspace = workspace?.id === user.access_settings.staffWorkspaceId
  // The guard wants path and query apart: 'PlatformAdmin?management=staff' becomes 'PlatformAdmin'
  // and '?management=staff', while 'Members' leaves the query empty.
  const isOpen = ({ page, right, isNotForStaff }: Destination) =>
    hasPage(page) &&
    !(isNotForStaff && isStaffWorkspace) &&
    (!right || mayOperate(role, right)) &&
    pageAccessGuard(page.replace(/\?.*/, ''), access, page.replace(/^[^?]*/, '')).allowed
  return (all: readonly Destination[]) => all.filter(isOpen)
}
