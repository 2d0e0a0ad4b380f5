import { hasAnyPermission, type Permissions } from '#common/access/permissions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { invitePermissionFor } from '#common/roles/workspacePermissions.ts'
import { isInvitableRole } from '#common/workspaces/workspaceInvitePolicy.ts'

/** Whoever manages people or roles lets everybody in. */
const managing = ['members.manage', 'roles.manage']

/** Each of these lets people in, as some of the roles at least. */
export const INVITING = ['members.invite', 'invite_limited_members', 'invite_guests', ...managing]

/** Whether somebody with these permissions lets others in with this role. */
export const mayInviteAs = (
  permissions: Permissions,
  role: Pick<RecordOf<'Role'>, 'name' | 'preset' | 'permissions'>,
) => isInvitableRole(role) && hasAnyPermission(permissions, [invitePermissionFor(role), ...managing])
