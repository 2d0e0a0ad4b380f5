import { useState } from 'react'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { SidebarSpaceIcon, SidebarSpaceLabel } from '#client/shell/shared/SidebarSpace.tsx'
import { useText } from '#client/spaces/copy.ts'
import { moveListInHierarchy, reorderSidebarSpaces } from '#client/spaces/moves.ts'
import type { SpaceContents } from '#client/spaces/shared/arrangePlaces.ts'
import { endHierarchyDrag, startHierarchyDrag } from '#client/spaces/shared/hierarchyDrag.ts'
import { PlaceAction, PlaceRow } from '#client/spaces/shared/PlaceRow.tsx'
import { SidebarSpaceChildren } from '#client/spaces/shared/SidebarSpaceChildren.tsx'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { useHiddenSpaces, usePinnedSpaces } from '#client/spaces/shared/treePreferences.ts'
import { FolderRow } from '#client/spaces/tree/FolderRow.tsx'
import { ListRow } from '#client/spaces/tree/ListRow.tsx'
import { RowBlocks } from '#client/spaces/tree/RowBlocks.tsx'
import { useTree } from '#client/spaces/tree/TreeContext.ts'
import { landingSide, useHierarchyDrop } from '#client/spaces/tree/useHierarchyDrop.ts'
import { usePlaceActions } from '#client/spaces/usePlaceActions.tsx'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaArrowDown } from '#client/ui/icons/RiridaArrowDown.ts'
import { RiridaArrowUp } from '#client/ui/icons/RiridaArrowUp.ts'
import { RiridaBrush } from '#client/ui/icons/RiridaBrush.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaEyeOff } from '#client/ui/icons/RiridaEyeOff.ts'
import { RiridaFolderPlus } from '#client/ui/icons/RiridaFolderPlus.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaListPlus } from '#client/ui/icons/RiridaListPlus.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaPin } from '#client/ui/icons/RiridaPin.ts'
import { RiridaPinOff } from '#client/ui/icons/RiridaPinOff.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { DropdownMenuSeparator } from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface SpaceRowProps extends SpaceContents {
  /** The spaces among which it can change its place, or none. */
  group: readonly RecordOf<'Space'>[]
  expanded: Record<string, boolean>
  currentListId: string
}

export function SpaceRow({ space, folders, lists, group, expanded, currentListId }: SpaceRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const { workspaceId, canManageSpaces, canManageLists, canEditTasks, toggle, expand } = useTree()
  const { id, name } = space
  const isExpanded = !!expanded[id]
  const [wasExpanded] = useState(isExpanded)
  const isMovable = group.some(each => each.id === id)
  const childrenId = `tree-${id}`
  const { dragged, dropProps } = useHierarchyDrop({
    workspaceId,
    accepts: ({ kind, id: moved, spaceId, folderId }) =>
      kind === 'space'
        ? isMovable && moved !== id && (!moved || group.some(each => each.id === moved))
        : kind === 'list' && canManageLists && (spaceId !== id || !!folderId),
    onDrop: payload =>
      void (payload.kind === 'space'
        ? reorderSidebarSpaces(group, payload.id, id, workspaceId)
        : moveListInHierarchy(payload, space, {})),
    onExpand: ({ kind }) => (kind === 'task' ? canEditTasks : kind === 'list' && canManageLists) && expand(id),
  })
  const hasMenu = canManageSpaces || canManageLists
  return (
    <div data-space-drop-target={isMovable ? id : undefined}>
      <PlaceRow
        name={name}
        menu={<SpaceActions space={space} group={group} />}
        tools={
          canManageLists && (
            <RiridaIconButton
              label={t('New list in {0}', name)}
              onClick={() => showSpaceDialog({ asks: 'new list', space })}
            >
              <RiridaPlus size={16} />
            </RiridaIconButton>
          )
        }
        data-drop-target={dragged?.kind === 'space' ? landingSide(group, dragged.id, id) : dragged && 'inside'}
        draggable={isMovable}
        onDragStart={event => startHierarchyDrag(event, { kind: 'space', id, label: name, workspaceId, spaceId: id })}
        onDragEnd={endHierarchyDrag}
        {...dropProps}
      >
        <button type="button" aria-expanded={isExpanded} aria-controls={childrenId} onClick={() => toggle(id)}>
          <SidebarSpaceIcon space={space} expanded={isExpanded} />
          <SidebarSpaceLabel space={space} language={language} />
        </button>
      </PlaceRow>
      <SidebarSpaceChildren id={childrenId} aria-label={name} hidden={!isExpanded}>
        {isExpanded && (
          <>
            {folders.map(contents => (
              <FolderRow
                key={contents.folder.id}
                space={space}
                expanded={!!expanded[contents.folder.id]}
                currentListId={currentListId}
                {...contents}
              />
            ))}
            <RowBlocks rows={lists} isExpected={!wasExpanded}>
              {list => (
                <ListRow
                  key={list.id}
                  list={list}
                  space={space}
                  siblings={lists}
                  level={1}
                  isCurrent={list.id === currentListId}
                />
              )}
            </RowBlocks>
            {!folders.length && !lists.length && (
              <p className="tree-nothing">{hasMenu ? t('Nothing here yet. Add a list.') : t('Nothing here yet.')}</p>
            )}
          </>
        )}
      </SidebarSpaceChildren>
    </div>
  )
}

function SpaceActions({ space, group }: Pick<SpaceRowProps, 'space' | 'group'>) {
  const t = useText()
  const { workspaceId, canManageSpaces, canManageLists, canDeleteSpaces } = useTree()
  const { rename, duplicate, archive, remove, addFolder, copyLink } = usePlaceActions()
  const [pinned, changePinned] = usePinnedSpaces(workspaceId)
  const [, changeHidden] = useHiddenSpaces(workspaceId)
  const { id } = space
  const isPinned = pinned.includes(id)
  const place = group.findIndex(each => each.id === id)
  const move = (target: RecordOf<'Space'>) => reorderSidebarSpaces(group, id, target.id, workspaceId)
  const [above, below] = [group[place - 1], place < 0 ? undefined : group[place + 1]]
  return (
    <>
      {canManageLists && (
        <>
          <PlaceAction
            icon={RiridaListPlus}
            label={t('New list')}
            onSelect={() => showSpaceDialog({ asks: 'new list', space })}
          />
          <PlaceAction icon={RiridaFolderPlus} label={t('New folder')} onSelect={() => addFolder(space)} />
          <DropdownMenuSeparator />
        </>
      )}
      <PlaceAction
        icon={isPinned ? RiridaPinOff : RiridaPin}
        label={isPinned ? t('Unpin') : t('Pin to the top')}
        onSelect={() => changePinned(ids => (isPinned ? ids.filter(each => each !== id) : [...ids, id]))}
      />
      {above && <PlaceAction icon={RiridaArrowUp} label={t('Move up')} onSelect={() => move(above)} />}
      {below && <PlaceAction icon={RiridaArrowDown} label={t('Move down')} onSelect={() => move(below)} />}
      <PlaceAction
        icon={RiridaEyeOff}
        label={t('Hide from the sidebar')}
        onSelect={() => changeHidden(ids => [...ids, id])}
      />
      {hasPage('SpaceDetail') && (
        <PlaceAction
          icon={RiridaLink}
          label={t('Copy link')}
          onSelect={() => copyLink('SpaceDetail', { space_id: id })}
        />
      )}
      {canManageSpaces && (
        <>
          <DropdownMenuSeparator />
          <PlaceAction icon={RiridaPencil} label={t('Rename')} onSelect={() => rename('Space', space)} />
          <PlaceAction
            icon={RiridaBrush}
            label={t('Color and icon')}
            onSelect={() => showSpaceDialog({ asks: 'look of a space', place: space })}
          />
          <PlaceAction icon={RiridaCopy} label={t('Duplicate')} onSelect={() => duplicate('Space', space)} />
          <DropdownMenuSeparator />
          <PlaceAction icon={RiridaArchive} label={t('Archive')} onSelect={() => archive('Space', space)} />
        </>
      )}
      {canDeleteSpaces && (
        <PlaceAction icon={RiridaTrash} label={t('Delete')} tone="danger" onSelect={() => remove('Space', space)} />
      )}
    </>
  )
}
