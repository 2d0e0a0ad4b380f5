import { hasPermission } from '#common/access/permissions.ts'
import { allows } from '#common/access/reach.ts'
import type { RecordOf } from '#common/core/records.ts'
import { allowsEverything, isBuiltInRole, roleStanding } from '#common/roles/roleLevels.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { roleAllowsMore } from '#server/roles/errors.ts'

type Role = RecordOf<'Role'>
export const all = { limit: 100_000 }

/** All roles of the workspace, which nobody else changes until this is over. */
export async function takeRoles(c: Changing) {
  await waitForTurn(c.queries, `roles of ${c.caller.workspace}`)
  return c.asSystem.list('Role', all)
}

/** Nobody makes, changes or hands out a role that allows more than they may do themselves. */
export function checkWithin({ caller }: Changing, role: Pick<Role, 'preset' | 'permissions'>) {
  if (hasPermission(caller.permissions, '*')) return
  const { standing, permissions } = roleStanding(role)
  const isWithin =
    !allowsEverything(role) &&
    role.preset !== 'admin' &&
    (!standing || allows(caller.standing, standing)) &&
    Object.keys(permissions).every(key => !permissions[key] || hasPermission(caller.permissions, key))
  if (!isWithin) throw roleAllowsMore()
}

/** Custom roles are one thing, and those that everybody has another. */
export function checkMayChange(c: Changing, role: Role) {
  if (isBuiltInRole(role) && !hasPermission(c.caller.permissions, 'roles.manage')) throw forbidden()
  checkWithin(c, role)
}
