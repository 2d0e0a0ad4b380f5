import { memo } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { SidebarListRow } from '#client/shell/shared/SidebarListRow.tsx'
import { useText } from '#client/spaces/copy.ts'
import { moveListInHierarchy, moveTaskToList, putAt } from '#client/spaces/moves.ts'
import { endHierarchyDrag, startHierarchyDrag } from '#client/spaces/shared/hierarchyDrag.ts'
import { PlaceAction, PlaceRow } from '#client/spaces/shared/PlaceRow.tsx'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { useTree } from '#client/spaces/tree/TreeContext.ts'
import { landingSide, useHierarchyDrop } from '#client/spaces/tree/useHierarchyDrop.ts'
import { usePlaceActions } from '#client/spaces/usePlaceActions.tsx'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaBrush } from '#client/ui/icons/RiridaBrush.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaFolderInput } from '#client/ui/icons/RiridaFolderInput.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { DropdownMenuSeparator } from '#client/ui/kit/DropdownMenu.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface ListRowProps {
  list: RecordOf<'List'>
  /** Missing for a list whose space the person does not see. */
  space?: RecordOf<'Space'>
  /** All lists that stand together with it. */
  siblings: readonly RecordOf<'List'>[]
  level: number
  isCurrent: boolean
}

export const ListRow = memo(function ListRow({ list, space, siblings, level, isCurrent }: ListRowProps) {
  const { language } = useLanguage()
  const { workspaceId, canManageLists, canEditTasks, follow } = useTree()
  const { id, name, space_id: spaceId, folder_id } = list
  const folderId = folder_id ?? null
  const { dragged, dropProps } = useHierarchyDrop({
    workspaceId,
    accepts: ({ kind, id: moved, listId }) =>
      kind === 'list'
        ? canManageLists && !!space && moved !== id
        : kind === 'task' && canEditTasks && list.list_type !== 'form' && listId !== id,
    onDrop(payload) {
      if (payload.kind === 'task') return void moveTaskToList(payload, list)
      const ids = siblings.map(each => each.id)
      void moveListInHierarchy(payload, space!, { folderId, orderedListIds: putAt(ids, payload.id, id) })
    },
  })
  return (
    <PlaceRow
      name={name}
      level={level}
      menu={<ListActions list={list} />}
      data-drop-target={dragged?.kind === 'list' ? landingSide(siblings, dragged.id, id) : dragged && 'inside'}
      draggable={canManageLists}
      onDragStart={event => {
        event.stopPropagation()
        startHierarchyDrag(event, { kind: 'list', id, label: name, workspaceId, spaceId, folderId, listId: id })
      }}
      onDragEnd={endHierarchyDrag}
      {...dropProps}
    >
      <Link
        to={createPageUrl('ListView', { list_id: id })}
        draggable={false}
        aria-current={isCurrent ? 'page' : undefined}
        onClick={follow}
      >
        <SidebarListRow list={list} language={language} />
      </Link>
    </PlaceRow>
  )
})

function ListActions({ list }: { list: RecordOf<'List'> }) {
  const t = useText()
  const { canManageLists, canDeleteLists, canEditTasks } = useTree()
  const { rename, duplicate, archive, remove, addTaskTo, copyLink } = usePlaceActions()
  return (
    <>
      {canEditTasks && <PlaceAction icon={RiridaPlus} label={t('New task')} onSelect={() => addTaskTo(list)} />}
      <PlaceAction
        icon={RiridaLink}
        label={t('Copy link')}
        onSelect={() => copyLink('ListView', { list_id: list.id })}
      />
      {canManageLists && (
        <>
          <DropdownMenuSeparator />
          <PlaceAction icon={RiridaPencil} label={t('Rename')} onSelect={() => rename('List', list)} />
          <PlaceAction
            icon={RiridaBrush}
            label={t('Color and icon')}
            onSelect={() => showSpaceDialog({ asks: 'look of a list', place: list })}
          />
          <PlaceAction
            icon={RiridaFolderInput}
            label={t('Move…')}
            onSelect={() => showSpaceDialog({ asks: 'where a list goes', place: list })}
          />
          <PlaceAction icon={RiridaCopy} label={t('Duplicate')} onSelect={() => duplicate('List', list)} />
          <DropdownMenuSeparator />
          <PlaceAction icon={RiridaArchive} label={t('Archive')} onSelect={() => archive('List', list)} />
        </>
      )}
      {canDeleteLists && (
        <PlaceAction icon={RiridaTrash} label={t('Delete')} tone="danger" onSelect={() => remove('List', list)} />
      )}
    </>
  )
}
