import { type Standing, standingOf } from '#common/access/standing.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Queries } from '#server/core/database/database.ts'
import type { Changing, Followed } from '#server/core/feature.ts'

/** Whom these changes have taken out of the workspace. Their memberships stay. */
export async function findLeavers(changes: Followed<'WorkspaceMembership'>[], c: Pick<Changing, 'asSystem'>) {
  const ids = changes.flatMap(({ id, action, changed }) => (action === 'updated' && changed.status ? id : []))
  if (!ids.length) return []
  return c.asSystem.list('WorkspaceMembership', { query: { id: ids, status: 'deactivated' }, limit: ids.length })
}

/** Whether somebody may have other rights since this change of their membership: also whoever has left, or comes back. */
export const isRegraded = ({ changed }: Pick<Followed<'WorkspaceMembership'>, 'changed'>) =>
  !!(changed.status || changed.role_id || changed.permissions || changed.member_type || changed.access_mode)

/** Who is there, and has other rights since these changes. */
export async function findRegraded(changes: Followed<'WorkspaceMembership'>[], c: Pick<Changing, 'asSystem'>) {
  const ids = changes.flatMap(change => (change.action === 'updated' && isRegraded(change) ? change.id : []))
  if (!ids.length) return []
  return c.asSystem.list('WorkspaceMembership', { query: { id: ids, status: 'active' }, limit: ids.length })
}

/** A record with what stood in it before it was changed so. */
export function beforeChange<Before extends object>(
  record: Before,
  changed: Record<string, { from: unknown } | undefined> = {},
): Before {
  const earlier = Object.entries(changed).map(([field, change]) => [field, change?.from])
  return { ...record, ...Object.fromEntries(earlier) }
}

/** The roles that a change has deleted. Nothing else is left of them, and what follows from it asks what their people could do. */
const deletedRoles = new WeakMap<Queries, RecordOf<'Role'>[]>()

/** Comes before all that asks for them. */
export function keepDeletedRoles(changes: Followed<'Role'>[], { queries }: Pick<Changing, 'queries'>) {
  const gone = changes.flatMap(({ id, action, changed }) =>
    action === 'deleted' ? beforeChange({ id } as RecordOf<'Role'>, changed) : [],
  )
  if (gone.length) deletedRoles.set(queries, [...(deletedRoles.get(queries) ?? []), ...gone])
}

/** Roles by their ids, also those that this change has deleted. */
export async function findRoles(ids: (string | null | undefined)[], c: Pick<Changing, 'asSystem' | 'queries'>) {
  const id = [...new Set(ids)].flatMap(each => each || [])
  const roles = id.length ? await c.asSystem.list('Role', { query: { id }, limit: id.length }) : []
  return new Map([...(deletedRoles.get(c.queries) ?? []), ...roles].map(role => [role.id, role]))
}

/** What somebody could do before this change of their membership: only what it has taken from them is news. */
export async function findFormer(
  { id, changed }: Pick<Followed<'WorkspaceMembership'>, 'id' | 'changed'>,
  c: Pick<Changing, 'asSystem' | 'caller' | 'queries'>,
): Promise<Standing | null> {
  const membership = beforeChange(await c.asSystem.get('WorkspaceMembership', id), changed)
  const { role_id } = membership
  // Nobody knows what a role allowed that has long been gone: it may have been everything.
  const gone = role_id ? { id: role_id, permissions: ['*'] } : undefined
  const role = (await findRoles([role_id], c)).get(role_id ?? '') ?? gone
  return standingOf({ workspace: await c.asSystem.get('Workspace', c.caller.workspace), membership, role })
}
