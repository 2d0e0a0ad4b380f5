/*
 * Draws one list of the sidebar as a link in a row that is both a drag source and a drop target. A
 * list dropped on it is ordered among its siblings, a task goes into the list itself. The tree
 * context says which of this the person may do.
 */
import { memo, use } from 'react'
import { Link } from 'react-router'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { dragSourceProps } from '#client/spaces/shared/hierarchyDrag.ts'
import { OpenTasksContext } from '#client/spaces/shared/OpenTasksContext.ts'
import { landingSide, putAt } from '#client/spaces/tree/putAt.ts'
import { useTree } from '#client/spaces/tree/TreeContext.ts'
import { useHierarchyDrop } from '#client/spaces/tree/useHierarchyDrop.ts'
import { PlaceRow } from '#client/ui/sidebar/PlaceRow.tsx'
import { SidebarListRow } from '#client/ui/sidebar/SidebarListRow.tsx'
import type { RecordOf } from '#common/core/records.ts'

const ListActions = lazyPage(() => import('#client/spaces/actions/ListActions.tsx'), 'ListActions')

interface ListRowProps {
  list: RecordOf<'List'>
  /** Missing for a list whose space the person does not see. */
  space?: RecordOf<'Space'>
  /** All lists that stand together with it. */
  siblings: readonly RecordOf<'List'>[]
  level: number
  /**
   * A boolean and not the current id, so that another page gives new props only to rows that gain
   * or lose the mark.
   */
  isCurrent: boolean
}

export const ListRow = memo(function ListRow({ list, space, siblings, level, isCurrent }: ListRowProps) {
  const { workspaceId, canManageLists, canEditTasks, addressOf, follow } = useTree()
  const { id, name, space_id: spaceId, folder_id } = list
  const folderId = folder_id ?? null
  const { dragged, dropProps } = useHierarchyDrop({
    workspaceId,
    // Without a space there is nowhere to move a list to, and onDrop relies on this check when it
    // writes space!. A form takes no tasks, nor does the list that a task is already in: listId
    // 'a' over row 'a' is refused.
    accepts: ({ kind, id: moved, listId }) =>
      kind === 'list'
        ? canManageLists && !!space && moved !== id
        : kind === 'task' && canEditTasks && list.list_type !== 'form' && listId !== id,
    onDrop(payload, { moveListInHierarchy, moveTaskToList }, dialogs) {
      if (payload.kind === 'task') return moveTaskToList(payload, list, dialogs)
      const ids = siblings.map(each => each.id)
      // The list goes into this row's folder, or into none when folderId is null, and the new
      // order goes along in the same call. Its id need not be among ids before.
      return moveListInHierarchy(payload, space!, { folderId, orderedListIds: putAt(ids, payload.id, id) }, dialogs)
    },
  })
  // Browsers drag links by themselves, so the link is made undraggable and the row is dragged
  // instead.
  return (
    <PlaceRow
      name={name}
      level={level}
      menu={<ListActions list={list} />}
      data-drop-target={dragged?.kind === 'list' ? landingSide(siblings, dragged.id, id) : dragged && 'inside'}
      {...dragSourceProps(
        { kind: 'list', id, label: name, workspaceId, spaceId, folderId, listId: id },
        canManageLists,
      )}
      {...dropProps}
    >
      <Link
        to={addressOf('ListView', { list_id: id })}
        draggable={false}
        aria-current={isCurrent ? 'page' : undefined}
        onClick={follow}
      >
        <CountedList list={list} />
      </Link>
    </PlaceRow>
  )
})

/** Apart from the row, which need not be drawn again whenever a task is done somewhere. */
function CountedList({ list }: { list: RecordOf<'List'> }) {
  const { language } = useLanguage()
  const openTasks = use(OpenTasksContext)
  // A count of 0 becomes undefined, just like one that is missing.
  return <SidebarListRow list={list} language={language} count={openTasks?.[list.id] || undefined} />
}
