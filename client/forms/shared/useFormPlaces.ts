import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useReadOnlyLists } from '#client/sharing/shared/useReadOnlyLists.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { spacesForForms } from '#common/forms/spacesForForms.ts'
import { findPutAway, isListInUse } from '#common/spaces/putAway.ts'

/** The form lists in which the person may make forms, and the spaces in which they may make such a list. */
export function useFormPlaces() {
  const { canManageLists, canManageSpaces, workspace } = useWorkspaceAccess()
  const all = useRecords('List', { query: { list_type: 'form' }, sort: 'name' }, { isWhole: true })
  const allSpaces = useRecords('Space', { sort: 'name' }, { isWhole: true })
  const readOnly = useReadOnlyLists(workspace?.id ?? undefined)
  const { folders } = usePlaces()
  const putAway = findPutAway(all.records, folders, allSpaces.records)
  const takesForms = (list: (typeof all.records)[number]) => isListInUse(list, putAway) && !readOnly.includes(list.id)
  const lists = all.records.filter(takesForms)
  const spaces = allSpaces.records.filter(space => !space.is_archived)
  const spacesForLists = canManageLists ? spacesForForms(spaces) : []
  const unread = [all, allSpaces].find(({ isLoading, error }) => isLoading || error)
  const isNowhere = !unread && !lists.length && !spacesForLists.length
  return {
    all,
    lists,
    spaces,
    spacesForLists,
    takesForms,
    /** What has to be read before anybody knows where a form can lie. */
    unread,
    /** Nothing but a space is missing, and the person may make one. */
    lacksSpace: isNowhere && canManageLists && canManageSpaces,
    mayMake: !isNowhere || (canManageLists && canManageSpaces),
  }
}
