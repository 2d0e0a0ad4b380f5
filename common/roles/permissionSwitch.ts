import { canonicalPermissionKeys, hasPermission, normalizePermissions } from '#common/access/permissions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { roleStanding } from '#common/roles/roleLevels.ts'
import type { WorkspacePermission } from '#common/roles/workspacePermissions.ts'

type Role = Pick<RecordOf<'Role'>, 'preset' | 'permissions'>
type Permission = Pick<WorkspacePermission, 'key' | 'supportsOnlyIfCreated'>

export interface SwitchState {
  isOn: boolean
  /** To switch it alone changes nothing: it follows from something else that the role allows, or is closed to its people, as to guests. */
  isFixed: boolean
  /** Only for what people have created themselves. */
  isOnlyOwn: boolean
}

/** Whoever made a task may delete it, unless their role says no. */
const ownKey = 'tasks.delete'

/** How the switch of a permission stands for a role: as the server really decides. */
export function readSwitch(role: Role, { key, supportsOnlyIfCreated }: Permission): SwitchState {
  const keys = canonicalPermissionKeys(key)
  const holds = (permissions: Role['permissions']) => {
    const held = roleStanding({ ...role, permissions }).permissions
    return keys.every(each => hasPermission(held, each))
  }
  const isWhole = holds(role.permissions)
  const isOnlyOwn = !!supportsOnlyIfCreated && !isWhole && normalizePermissions(role.permissions)[ownKey] !== false
  const isFixed = holds(setSwitch(role.permissions, { key }, !isWhole)) === isWhole
  return { isOn: isWhole || isOnlyOwn, isFixed, isOnlyOwn }
}

/** What a role allows after somebody has used a switch. */
export function setSwitch(
  permissions: Role['permissions'],
  { key, supportsOnlyIfCreated }: Permission,
  to: boolean | 'own',
) {
  const next = normalizePermissions(permissions)
  for (const each of canonicalPermissionKeys(key)) next[each] = to === true
  // Where it is only about the tasks of others, people keep their own.
  if (to === 'own' || (!to && !supportsOnlyIfCreated)) delete next[ownKey]
  return next
}
