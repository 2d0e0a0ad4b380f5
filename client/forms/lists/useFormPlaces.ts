import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useReadOnlyLists } from '#client/sharing/shared/useReadOnlyLists.ts'

/** The form lists in which the person may make forms, and whether they may make one. */
export function useFormPlaces() {
  const { canManageLists, workspace } = useWorkspaceAccess()
  const all = useRecords('List', { query: { list_type: 'form' }, sort: 'name' }, { isWhole: true })
  const spaces = useRecords('Space', { sort: 'name' }, { isWhole: true }).records.filter(space => !space.is_archived)
  const readOnly = useReadOnlyLists(workspace?.id ?? undefined)
  const lists = all.records.filter(({ id, is_archived }) => !is_archived && !readOnly.includes(id))
  const mayMake = lists.length > 0 || canManageLists || all.isLoading || !!all.error
  return { all, lists, spaces, canManageLists, mayMake }
}
