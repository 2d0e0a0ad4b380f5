import { offeredPermissions } from '#common/roles/workspacePermissions.ts'

/** What a single member can be given, without the one that takes more than it gives, and belongs to roles. */
export const personalPermissions = offeredPermissions.flatMap(group => {
  const items = group.items.filter(({ key }) => key !== 'intern.restricted')
  return items.length ? [{ ...group, items }] : []
})
