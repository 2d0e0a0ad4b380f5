import { normalizePermissions } from '#common/access/permissions.ts'
import { standingOf } from '#common/access/standing.ts'
import type { RecordOf } from '#common/core/records.ts'

type Role = Pick<RecordOf<'Role'>, 'preset' | 'permissions'>

/** What every role comes down to, and the template of the role that comes with each workspace for it. */
export const ROLE_LEVELS = [
  { key: 'guest', label: 'Guest', preset: 'guest' },
  { key: 'limited_member', label: 'Limited Member', preset: 'intern' },
  { key: 'member', label: 'Member', preset: 'user' },
  { key: 'admin', label: 'Admin', preset: 'admin' },
] as const

export type RoleLevel = (typeof ROLE_LEVELS)[number]['key']

/** The role that comes with a workspace for a template. These four stay, whatever they are called later. */
export const builtInRoleId = (workspace: string, preset: string) => `${workspace}-${preset}`

export const isBuiltInRole = ({ id, workspace_id }: Pick<RecordOf<'Role'>, 'id' | 'workspace_id'>) =>
  ROLE_LEVELS.some(({ preset }) => id === builtInRoleId(workspace_id ?? '', preset))

/** Whether a role allows everything. No single permission can be taken from it. */
export const allowsEverything = ({ permissions }: Pick<Role, 'permissions'>) =>
  normalizePermissions(permissions)['*'] === true

export function roleLevelOf(role: Role): RoleLevel {
  if (role.preset === 'guest') return 'guest'
  if (role.preset === 'intern' || normalizePermissions(role.permissions)['intern.restricted']) return 'limited_member'
  return role.preset === 'admin' || allowsEverything(role) ? 'admin' : 'member'
}

/** What somebody is who has a role, with all that follows from its permissions: the server goes by the same. */
export function roleStanding(role: Role) {
  const membership = { user_email: '', status: 'active', role_id: 'role' }
  return standingOf({ workspace: { owner_email: '' }, membership, role: { ...role, id: 'role' } })!
}

/** What those get who have a role that is deleted: the default one, while guests and interns stay what they are. */
export function successorOf<R extends Pick<RecordOf<'Role'>, 'id' | 'workspace_id' | 'is_default'> & Role>(
  role: R,
  roles: readonly R[],
) {
  const { key, preset } = ROLE_LEVELS.find(level => level.key === roleLevelOf(role))!
  const builtIn = (preset: string) => roles.find(({ id }) => id === builtInRoleId(role.workspace_id ?? '', preset))
  if (key === 'guest' || key === 'limited_member') return builtIn(preset)
  return roles.find(({ is_default }) => is_default) ?? builtIn('user')
}
