import { builtInRoleId } from '#common/roles/roleLevels.ts'
import type { Changing } from '#server/core/feature.ts'

/** The role of newcomers for whom nobody has chosen another. */
export async function findDefaultRole(c: Pick<Changing, 'systemIn'>, workspace: string) {
  const roles = await c.systemIn(workspace).list('Role', { limit: 100_000 })
  return roles.find(({ is_default }) => is_default)?.id ?? builtInRoleId(workspace, 'user')
}
