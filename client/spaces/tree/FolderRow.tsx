import { useState } from 'react'
import { SidebarRowCount, SidebarRowLabel } from '#client/shell/shared/SidebarRow.tsx'
import { useText } from '#client/spaces/copy.ts'
import { moveListInHierarchy } from '#client/spaces/moves.ts'
import type { FolderContents } from '#client/spaces/shared/arrangePlaces.ts'
import { PlaceAction, PlaceRow } from '#client/spaces/shared/PlaceRow.tsx'
import { SidebarSpaceChildren } from '#client/spaces/shared/SidebarSpaceChildren.tsx'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { ListRow } from '#client/spaces/tree/ListRow.tsx'
import { RowBlocks } from '#client/spaces/tree/RowBlocks.tsx'
import { useTree } from '#client/spaces/tree/TreeContext.ts'
import { useHierarchyDrop } from '#client/spaces/tree/useHierarchyDrop.ts'
import { usePlaceActions } from '#client/spaces/usePlaceActions.tsx'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaBrush } from '#client/ui/icons/RiridaBrush.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaFolderInput } from '#client/ui/icons/RiridaFolderInput.ts'
import { RiridaListPlus } from '#client/ui/icons/RiridaListPlus.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { DropdownMenuSeparator } from '#client/ui/kit/DropdownMenu.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface FolderRowProps extends FolderContents {
  space: RecordOf<'Space'>
  expanded: boolean
  currentListId: string
}

export function FolderRow({ space, folder, lists, expanded, currentListId }: FolderRowProps) {
  const { workspaceId, canManageLists, canEditTasks, toggle, expand } = useTree()
  const [wasExpanded] = useState(expanded)
  const { id, name } = folder
  const childrenId = `tree-${id}`
  const { dragged, dropProps } = useHierarchyDrop({
    workspaceId,
    accepts: ({ kind, folderId }) => kind === 'list' && canManageLists && folderId !== id,
    onDrop: payload => void moveListInHierarchy(payload, space, { folderId: id }),
    onExpand: ({ kind }) => (kind === 'task' ? canEditTasks : kind === 'list' && canManageLists) && expand(id),
  })
  return (
    <>
      <PlaceRow
        name={name}
        level={1}
        menu={canManageLists && <FolderActions space={space} folder={folder} />}
        data-drop-target={dragged && 'inside'}
        {...dropProps}
      >
        <button type="button" aria-expanded={expanded} aria-controls={childrenId} onClick={() => toggle(id)}>
          <EntityIcon entity={folder} type="FOLDER" expanded={expanded} size={16} />
          <SidebarRowLabel>{name}</SidebarRowLabel>
          {!expanded && <SidebarRowCount count={lists.length} />}
        </button>
      </PlaceRow>
      <SidebarSpaceChildren id={childrenId} aria-label={name} hidden={!expanded}>
        {expanded && (
          <RowBlocks rows={lists} isExpected={!wasExpanded}>
            {list => (
              <ListRow
                key={list.id}
                list={list}
                space={space}
                siblings={lists}
                level={2}
                isCurrent={list.id === currentListId}
              />
            )}
          </RowBlocks>
        )}
      </SidebarSpaceChildren>
    </>
  )
}

function FolderActions({ space, folder }: { space: RecordOf<'Space'>; folder: RecordOf<'Folder'> }) {
  const t = useText()
  const { canDeleteLists } = useTree()
  const { rename, duplicate, archive, remove } = usePlaceActions()
  return (
    <>
      <PlaceAction
        icon={RiridaListPlus}
        label={t('New list')}
        onSelect={() => showSpaceDialog({ asks: 'new list', space, folder })}
      />
      <DropdownMenuSeparator />
      <PlaceAction icon={RiridaPencil} label={t('Rename')} onSelect={() => rename('Folder', folder)} />
      <PlaceAction
        icon={RiridaBrush}
        label={t('Color')}
        onSelect={() => showSpaceDialog({ asks: 'color of a folder', place: folder })}
      />
      <PlaceAction
        icon={RiridaFolderInput}
        label={t('Move…')}
        onSelect={() => showSpaceDialog({ asks: 'where a folder goes', place: folder })}
      />
      <PlaceAction icon={RiridaCopy} label={t('Duplicate')} onSelect={() => duplicate('Folder', folder)} />
      <DropdownMenuSeparator />
      <PlaceAction icon={RiridaArchive} label={t('Archive')} onSelect={() => archive('Folder', folder)} />
      {canDeleteLists && (
        <PlaceAction icon={RiridaTrash} label={t('Delete')} tone="danger" onSelect={() => remove('Folder', folder)} />
      )}
    </>
  )
}
