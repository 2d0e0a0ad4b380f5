import '#client/tasks/views/board/board.css'
import {
  type BeforeCapture,
  DragDropContext,
  type DragStart,
  type DragUpdate,
  type DropResult,
  type ResponderProvided,
} from '@hello-pangea/dnd'
import { type ReactNode, useMemo, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText as useTaskText } from '#client/tasks/copy.ts'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import type { Placing } from '#client/tasks/views/board/arrangeCards.ts'
import { BoardContext, columnId } from '#client/tasks/views/board/boardContext.ts'
import { useText } from '#client/tasks/views/board/copy.ts'
import { showNextColumn } from '#client/tasks/views/board/showNextColumn.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { scrollFromLeft } from '#client/ui/viewport/scrollFromLeft.ts'
import type { RecordOf } from '#common/core/records.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'

type Task = RecordOf<'Task'>

interface BoardViewProps<Column> {
  /** The statuses in their order, also those that no task has: they show while somebody looks for a place for a card. */
  columns: readonly Column[]
  canDropTaskInStatus: (task: Task, status: string) => boolean
  /** What the columns stand for, if not for the status of their tasks. */
  field?: 'status' | 'priority'
  /** Gives a task another status. Until that is over, the card stays where it was dropped. */
  moveTask: (task: Task, status: string) => Promise<unknown>
  /** Draws a column: a `BoardColumn`. */
  children: (column: Column) => ReactNode
  /** Stands after the last column. */
  end?: ReactNode
}

/** Tasks as cards in a column for each status, from one to the other of which people drag them. It stands in a `TaskTable`. */
export function BoardView<Column extends CountedStatus>(props: BoardViewProps<Column>) {
  const { columns: latest, canDropTaskInStatus, field = 'status', moveTask, children, end } = props
  const t = useText()
  const tasksText = useTaskText()
  const { language } = useLanguage()
  const [cards] = useState(() => new Map<string, readonly Task[]>())
  const [placings, setPlacings] = useState<readonly Placing[]>([])
  const [dragged, setDragged] = useState<{ task: Task; from: string } | null>(null)
  const [columns, setColumns] = useState(latest)
  if (!dragged && columns !== latest) setColumns(latest)
  const board = useMemo(
    () => ({
      cards,
      placings,
      isHeld: !!dragged,
      isClosedTo: (column: CountedStatus) =>
        !!dragged && dragged.from !== columnId(column) && !canDropTaskInStatus(dragged.task, column.status.value ?? ''),
    }),
    // oxlint-disable-next-line react/exhaustive-deps -- what may be dropped where is settled when the dragging begins
    [cards, placings, dragged],
  )

  const isAwaited = (column: CountedStatus) =>
    placings.some(({ isSaving, column: id }) => isSaving && id === columnId(column))
  const used = columns.filter(({ count }) => count > 0)
  // At the end, so that nothing moves under the pointer.
  const unused = columns.filter(column => {
    if (column.count > 0) return false
    return isAwaited(column) || (!!dragged && !board.isClosedTo(column))
  })

  const element = useRef<HTMLDivElement>(null)
  /** The column in which the card would land that somebody holds. */
  const landing = useRef('')
  const held = useRef<AbortController>(null)
  const beginDragging = ({ draggableId, mode }: BeforeCapture) => {
    const [from = '', tasks] = [...cards].find(([, tasks]) => tasks.some(({ id }) => id === draggableId)) ?? []
    const task = tasks?.find(({ id }) => id === draggableId)
    flushSync(() => setDragged(task ? { task, from } : null)) // the columns are measured right after this
    if (mode !== 'SNAP' || !task || !element.current) return
    held.current = new AbortController()
    const open = [...element.current.querySelectorAll('[data-rfd-droppable-id]')]
      .map(each => each.getAttribute('data-rfd-droppable-id')!)
      .filter(id => id === from || canDropTaskInStatus(task, columnOf(id)?.status.value ?? ''))
    showNextColumn(element.current, step => open[open.indexOf(landing.current) + step], held.current.signal)
  }
  const columnOf = (id: string | undefined) => columns.find(column => columnId(column) === id)
  /** Is read out, in the language of the page. */
  function sayPlace(
    { source, destination = source }: Partial<DragUpdate> & DragStart,
    { announce }: ResponderProvided,
  ) {
    const place = destination ?? source
    landing.current = place.droppableId
    const column = columnOf(place.droppableId)
    if (column)
      announce(`${localizedStatusLabel(column.status, language)}, ${(place.index + 1).toLocaleString(language)}`)
  }

  async function drop({ draggableId, source, destination }: DropResult) {
    setDragged(null)
    held.current?.abort()
    const column = columnOf(destination?.droppableId)
    if (!dragged || !destination || !column) return
    const { task } = dragged
    const status = column.status.value ?? ''
    const isMove = source.droppableId !== destination.droppableId
    if (isMove ? !canDropTaskInStatus(task, status) : source.index === destination.index) return
    const others = (cards.get(columnId(column)) ?? []).filter(({ id }) => id !== draggableId)
    const placing: Placing = {
      task: isMove ? { ...task, [field]: status } : task,
      column: columnId(column),
      before: others[destination.index]?.id ?? null,
      isSaving: isMove,
    }
    setPlacings(now => [...now.filter(({ task }) => task.id !== draggableId), placing])
    if (!isMove) return
    await moveTask(task, status)
    setPlacings(now => now.map(each => (each === placing ? { ...placing, isSaving: false } : each)))
  }

  if (!used.length && !unused.length) return <AppEmptyState title={t('No columns to display.')} />
  return (
    <BoardContext value={board}>
      <DragDropContext
        dragHandleUsageInstructions={tasksText(
          'Press Space to pick up, use the arrow keys to move, and Space to drop. Press Escape to cancel.',
        )}
        onBeforeCapture={beginDragging}
        onDragStart={sayPlace}
        onDragUpdate={sayPlace}
        onDragEnd={(result, provided) => {
          sayPlace(result, provided)
          void drop(result)
        }}
      >
        <div
          ref={board => {
            element.current = board
            return scrollFromLeft(board)
          }}
          className="task-board"
        >
          {[...used, ...unused].map(children)}
          {/* Nothing can be dropped there. */}
          <div className={dragged ? 'hidden' : 'contents'}>{end}</div>
        </div>
      </DragDropContext>
    </BoardContext>
  )
}
