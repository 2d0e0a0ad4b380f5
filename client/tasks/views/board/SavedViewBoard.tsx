/*
 * Draws a saved view as columns: by priority when its configuration names that field, and by
 * status in all other cases, a missing board configuration included. For statuses, BoardView gets
 * the moves from useBoardMoves and asks for each column in turn, which becomes a ReadColumn with
 * the search and the tasks of the view.
 */
import { BoardView } from '#client/tasks/BoardView.tsx'
import { useBoardMoves } from '#client/tasks/useBoardMoves.ts'
import { PriorityBoard } from '#client/tasks/views/board/PriorityBoard.tsx'
import { ReadColumn } from '#client/tasks/views/board/ReadColumn.tsx'
import { ViewCardFacts } from '#client/tasks/views/board/ViewCardFacts.tsx'
import type { SavedViewProps } from '#client/tasks/views/SavedViewType.ts'

/** The tasks of a saved view as a board. A status has one column there, whichever lists have it. */
export default function SavedViewBoard(props: SavedViewProps) {
  return props.view.config_json.board?.columnField === 'priority' ? (
    <PriorityBoard {...props} />
  ) : (
    <StatusBoard {...props} />
  )
}

/**
 * A view that belongs to no list hands an empty listId to its columns.
 */
function StatusBoard({ view, tasks, search, columns }: SavedViewProps) {
  const moves = useBoardMoves()
  return (
    <BoardView columns={columns} {...moves}>
      {column => (
        <ReadColumn
          key={column.status.value}
          {...search}
          listId={view.list_id ?? ''}
          newest={tasks}
          column={column}
          Facts={ViewCardFacts}
        />
      )}
    </BoardView>
  )
}
