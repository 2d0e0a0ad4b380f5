/*
 * Draws a folder of the sidebar tree as a button that opens and closes it, with its lists below.
 * Whether it is open is kept in the device preferences under the folder's id, where both the
 * button and onExpand write it. A list can be dropped on the row; a task cannot, but the folder
 * opens for it so that its lists come into reach.
 */
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useText } from '#client/spaces/copy.ts'
import type { FolderContents } from '#client/spaces/shared/arrangePlaces.ts'
import { expandPlace, togglePlace, useIsExpanded } from '#client/spaces/shared/treePreferences.ts'
import { ListRows } from '#client/spaces/tree/ListRows.tsx'
import { SidebarSpaceChildren } from '#client/spaces/tree/SidebarSpaceChildren.tsx'
import { useTree } from '#client/spaces/tree/TreeContext.ts'
import { useHierarchyDrop } from '#client/spaces/tree/useHierarchyDrop.ts'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { PlaceRow } from '#client/ui/sidebar/PlaceRow.tsx'
import { SidebarRowArrow, SidebarRowLabel } from '#client/ui/sidebar/SidebarRow.tsx'
import type { RecordOf } from '#common/core/records.ts'

const FolderActions = lazyPage(() => import('#client/spaces/actions/FolderActions.tsx'), 'FolderActions')

interface FolderRowProps extends FolderContents {
  space: RecordOf<'Space'>
  currentId: string
  /**
   * Stands in place of "No lists in this folder.", because a folder whose lists could not be read
   * looks just as empty.
   */
  missing: string | false
}

export function FolderRow({ space, folder, lists, currentId, missing }: FolderRowProps) {
  const t = useText()
  const { workspaceId, canManageLists, canEditTasks } = useTree()
  const { id, name } = folder
  const expanded = useIsExpanded(id)
  // Marks the closed folder with 'location' when the open list is in it; once it is open, the row
  // of that list bears 'page' itself.
  const isAround = lists.some(list => list.id === currentId)
  const childrenId = `tree-${id}`
  const { dragged, dropProps } = useHierarchyDrop({
    workspaceId,
    // A list already in this folder is refused. One from another window has an empty folderId
    // until it is dropped, which differs from id, so it is let through.
    accepts: ({ kind, folderId }) => kind === 'list' && canManageLists && folderId !== id,
    onDrop: (payload, { moveListInHierarchy }, dialogs) =>
      moveListInHierarchy(payload, space, { folderId: id }, dialogs),
    // expandPlace sets the flag to true instead of toggling it, so a second call leaves the folder
    // open.
    onExpand: ({ kind }) => (kind === 'task' ? canEditTasks : kind === 'list' && canManageLists) && expandPlace(id),
  })
  return (
    <>
      <PlaceRow
        name={name}
        level={1}
        menu={<FolderActions space={space} folder={folder} />}
        data-drop-target={dragged && 'inside'}
        {...dropProps}
      >
        <button
          type="button"
          aria-current={id === currentId ? 'page' : !expanded && isAround ? 'location' : undefined}
          aria-expanded={expanded}
          aria-controls={childrenId}
          onClick={() => togglePlace(id)}
        >
          <EntityIcon entity={folder} type="FOLDER" expanded={expanded} size={16} />
          <SidebarRowLabel>{name}</SidebarRowLabel>
          <SidebarRowArrow isOpen={expanded} />
        </button>
      </PlaceRow>
      <SidebarSpaceChildren id={childrenId} aria-label={name} hidden={!expanded}>
        {expanded && !lists.length && (
          <p className="tree-nothing is-inner">{missing || t('No lists in this folder.')}</p>
        )}
        {expanded && <ListRows lists={lists} space={space} level={2} currentId={currentId} />}
      </SidebarSpaceChildren>
    </>
  )
}
