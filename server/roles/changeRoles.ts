import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/roles/functions.ts'
import { isBuiltInRole, successorOf } from '#common/roles/roleLevels.ts'
import { notFound, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { roleExists } from '#server/roles/errors.ts'
import { all, checkMayChange, checkWithin, takeRoles } from '#server/roles/shared/takeRoles.ts'

type Role = RecordOf<'Role'>
export async function saveRole({ role_id, base, ...form }: InputOf<typeof functions.saveRole>, c: Changing) {
  const roles = await takeRoles(c)
  const earlier = roles.find(({ id }) => id === role_id)
  if (role_id && !earlier) throw notFound()
  const key = (name: string) => name.trim().toLowerCase()
  if (roles.some(({ id, name }) => id !== role_id && key(name) === key(form.name))) throw roleExists(form.name)
  if (earlier) checkMayChange(c, earlier)
  // What kind of people have them is what these roles are for.
  if (earlier && isBuiltInRole(earlier) && form.preset !== earlier.preset)
    throw wrongInput('The roles that came with the workspace stay.')
  checkWithin(c, form)

  const formerly = roles.find(role => role.is_default)
  const role = { ...form, is_default: form.is_default || (!!earlier && formerly === earlier) }
  if (role.is_default && formerly && formerly.id !== role_id)
    await c.asSystem.update('Role', formerly.id, { is_default: false })
  return earlier ? c.asSystem.update('Role', earlier.id, role, base) : c.asSystem.create('Role', role)
}

export async function deleteRole({ role_id }: { role_id: string }, c: Changing) {
  const roles = await takeRoles(c)
  const role = roles.find(({ id }) => id === role_id)
  if (!role) throw notFound()
  if (isBuiltInRole(role)) throw wrongInput('The roles that came with the workspace stay.')
  const next = successorOf(role, roles)
  if (!next || next === role) throw wrongInput('Choose another role for new members first.')
  checkMayChange(c, role)
  checkWithin(c, next)

  // Without a role they would belong to nobody's plans: not even to those for members.
  const members = await c.asSystem.list('WorkspaceMembership', { query: { role_id }, ...all })
  for (const { id } of members) await c.asSystem.update('WorkspaceMembership', id, { role_id: next.id })
  const invited = await c.asSystem.list('WorkspaceInvite', { query: { role_id }, ...all })
  for (const { id } of invited) await c.asSystem.update('WorkspaceInvite', id, { role_id: next.id })
  const ofRole = { query: { principal_type: 'ROLE', principal_id: role_id } as const, ...all }
  for (const kind of ['EntityAccess', 'ListOverride'] as const)
    for (const { id } of await c.asSystem.list(kind, ofRole)) await c.asSystem.remove(kind, id)
  await c.asSystem.remove('Role', role_id)
  return { moved: members.length }
}

export async function saveRolePermissions(
  { roles: changes }: InputOf<typeof functions.saveRolePermissions>,
  c: Changing,
) {
  const roles = await takeRoles(c)
  const saved: Role[] = []
  for (const { role_id, permissions, base } of changes) {
    const role = roles.find(({ id }) => id === role_id)
    if (!role) throw notFound()
    checkMayChange(c, role)
    checkWithin(c, { ...role, permissions })
    saved.push(await c.asSystem.update('Role', role_id, { permissions }, base))
  }
  return { roles: saved }
}
