/*
 * Draws a space of the sidebar tree and below it, while it is open, its folders and then the lists
 * that lie in no folder. The row can be dragged to reorder spaces, and takes dropped spaces and
 * lists; for a task it only opens. Rights come from the tree context, and the open state from the
 * device preferences, where spaces and folders share one record keyed by id.
 */
import { memo } from 'react'
import { useFavorites } from '#client/core/device/useFavorites.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/spaces/copy.ts'
import type { SpaceContents } from '#client/spaces/shared/arrangePlaces.ts'
import { dragSourceProps } from '#client/spaces/shared/hierarchyDrag.ts'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { expandPlace, togglePlace, useIsExpanded } from '#client/spaces/shared/treePreferences.ts'
import { FolderRow } from '#client/spaces/tree/FolderRow.tsx'
import { ListRows } from '#client/spaces/tree/ListRows.tsx'
import { landingSide } from '#client/spaces/tree/putAt.ts'
import { SidebarSpaceChildren } from '#client/spaces/tree/SidebarSpaceChildren.tsx'
import { useTree } from '#client/spaces/tree/TreeContext.ts'
import { useHierarchyDrop } from '#client/spaces/tree/useHierarchyDrop.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { PlaceRow } from '#client/ui/sidebar/PlaceRow.tsx'
import { SidebarRowArrow } from '#client/ui/sidebar/SidebarRow.tsx'
import { SidebarSpaceIcon, SidebarSpaceLabel } from '#client/ui/sidebar/SidebarSpace.tsx'
import type { RecordOf } from '#common/core/records.ts'

const SpaceActions = lazyPage(() => import('#client/spaces/actions/SpaceActions.tsx'), 'SpaceActions')

interface SpaceRowProps extends SpaceContents {
  /** The spaces among which it can change its place, or none. */
  group: readonly RecordOf<'Space'>[]
  /** The list, folder or space whose page is open. */
  currentId: string
  /** What could not be read of all that lies in spaces. */
  missing: string | false
}

/**
 * memo compares group, folders and lists by identity, so they must stay the same arrays for a row
 * to be spared. A new currentId draws every space row again.
 */
export const SpaceRow = memo(function SpaceRow({ space, folders, lists, group, currentId, missing }: SpaceRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const { workspaceId, canManageSpaces, canManageLists, canEditTasks } = useTree()
  const { id, name } = space
  const isExpanded = useIsExpanded(id)
  const { isFavorite } = useFavorites('spaces')
  // An empty group, or one without this space, turns off dragging the row, dropping spaces on it
  // and the data-space-drop-target mark together.
  const isMovable = group.some(each => each.id === id)
  const childrenId = `tree-${id}`
  const { dragged, dropProps } = useHierarchyDrop({
    workspaceId,
    // A space from another window has an empty id until the drop, so its kind alone decides here;
    // a known one must be in the same group. A list directly in this space is refused, but one in
    // a folder of it can be moved out: spaceId 's1' with folderId 'f1' over 's1' is accepted, with
    // folderId '' it is not.
    accepts: ({ kind, id: moved, spaceId, folderId }) =>
      kind === 'space'
        ? isMovable && moved !== id && (!moved || group.some(each => each.id === moved))
        : kind === 'list' && canManageLists && (spaceId !== id || !!folderId),
    // The empty object names neither a folder nor an order, unlike drops on a folder or a list.
    // The second branch counts on a list, since accepts refuses tasks.
    onDrop: (payload, { moveListInHierarchy, reorderSidebarSpaces }, dialogs) =>
      payload.kind === 'space'
        ? reorderSidebarSpaces(group, payload.id, id, workspaceId)
        : moveListInHierarchy(payload, space, {}, dialogs),
    // The space opens even for a list that accepts refuses, since a folder or another list in it
    // can still be the goal.
    onExpand: ({ kind }) => (kind === 'task' ? canEditTasks : kind === 'list' && canManageLists) && expandPlace(id),
  })
  const hasMenu = canManageSpaces || canManageLists
  // Folders count too, since currentId may be that of a folder. With 2 lists and a folder of 3, up
  // to 2 + 1 + 3 = 6 places are looked through.
  const isAround = [...lists, ...folders.flatMap(({ folder, lists }) => [folder, ...lists])].some(
    each => each.id === currentId,
  )
  // The container stays while the space is closed, so that aria-controls has something to point
  // to; only the rows in it go. Unlike in a folder, missing is shown even below rows that are
  // there.
  return (
    <div data-space-drop-target={isMovable ? id : undefined}>
      <PlaceRow
        name={name}
        menu={<SpaceActions space={space} group={group} />}
        tools={
          canManageLists && (
            <RiridaIconButton
              label={t('Add a list to {0}', name)}
              onClick={() => showSpaceDialog({ asks: 'new list', space })}
            >
              <RiridaPlus size={16} />
            </RiridaIconButton>
          )
        }
        data-drop-target={dragged?.kind === 'space' ? landingSide(group, dragged.id, id) : dragged && 'inside'}
        {...dragSourceProps({ kind: 'space', id, label: name, workspaceId, spaceId: id }, isMovable)}
        {...dropProps}
      >
        <button
          type="button"
          aria-current={id === currentId ? 'page' : !isExpanded && isAround ? 'location' : undefined}
          aria-expanded={isExpanded}
          aria-controls={childrenId}
          onClick={() => togglePlace(id)}
        >
          <SidebarSpaceIcon space={space} expanded={isExpanded} />
          <SidebarSpaceLabel space={space} language={language} />
          {isFavorite(id) && <RiridaStar size={13} className="sidebar-row-count fill-current" />}
          <SidebarRowArrow isOpen={isExpanded} />
        </button>
      </PlaceRow>
      <SidebarSpaceChildren id={childrenId} aria-label={name} hidden={!isExpanded}>
        {isExpanded && (
          <>
            {folders.map(contents => (
              <FolderRow key={contents.folder.id} space={space} currentId={currentId} missing={missing} {...contents} />
            ))}
            <ListRows lists={lists} space={space} level={1} currentId={currentId} />
            {(missing || (!folders.length && !lists.length)) && (
              <p className="tree-nothing">
                {missing || (hasMenu ? t('Nothing here yet. Add a list.') : t('Nothing here yet.'))}
              </p>
            )}
          </>
        )}
      </SidebarSpaceChildren>
    </div>
  )
})
