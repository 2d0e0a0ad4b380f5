import { hasAnyPermission, type Permissions } from '#common/access/permissions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { invitePermissionFor } from '#common/roles/workspacePermissions.ts'
import { isInvitableRole, MANAGING } from '#common/workspaces/workspaceInvitePolicy.ts'

/** Whether somebody with these permissions lets others in with this role. */
export const mayInviteAs = (
  permissions: Permissions,
  role: Pick<RecordOf<'Role'>, 'name' | 'preset' | 'permissions'>,
) => isInvitableRole(role) && hasAnyPermission(permissions, [invitePermissionFor(role), ...MANAGING])
