import './Board.css'
import {
  type BeforeCapture,
  DragDropContext,
  type DragStart,
  type DragUpdate,
  type DropResult,
  type ResponderProvided,
} from '@hello-pangea/dnd'
import { type CSSProperties, type ReactNode, useMemo, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import type { Placing } from '#client/ui/table/arrangeCards.ts'
import { BoardContext, type BoardPlace } from '#client/ui/table/boardContext.ts'
import { useText } from '#client/ui/table/copy.ts'
import { showNextColumn } from '#client/ui/table/showNextColumn.ts'
import { scrollFromLeft } from '#client/ui/viewport/scrollFromLeft.ts'

interface BoardProps<Card, Column> {
  /** All in their order, also those without cards. */
  columns: readonly Column[]
  /** Those without cards show only while somebody looks for a place for one. */
  hidesEmpty?: boolean
  canDrop: (card: Card, column: Column) => boolean
  /** What the card is like there. */
  place: (card: Card, column: Column) => Card
  /** Saves that, and deals with a refusal. Until it is over, the card stays where it was dropped. */
  move: (card: Card, column: Column) => Promise<unknown>
  /** Draws a column: a `BoardColumn`. */
  children: (column: Column) => ReactNode
  /** Which columns stay in sight at the edge, below each other, however far the others are scrolled. */
  isAtEdge?: (column: Column) => boolean
  /** Stands after the last column. */
  end?: ReactNode
  /** Shows where there is no column. */
  empty?: ReactNode
  className?: string
  style?: CSSProperties
}

/** Cards in columns, from one to the other of which people drag them, also with the keyboard. */
export function Board<Card extends { id: string }, Column extends BoardPlace>(props: BoardProps<Card, Column>) {
  const { columns: latest, hidesEmpty, canDrop, place, move, children, isAtEdge, end, empty, className, style } = props
  const t = useText()
  const { language } = useLanguage()
  const [cards] = useState(() => new Map<string, readonly Card[]>())
  const [placings, setPlacings] = useState<readonly Placing<Card>[]>([])
  const [dragged, setDragged] = useState<{ card: Card; from: string } | null>(null)
  const [columns, setColumns] = useState(latest)
  if (!dragged && columns !== latest) setColumns(latest)
  const columnOf = (id: string | undefined) => columns.find(column => column.id === id)
  const board = useMemo(
    () => ({
      cards,
      placings,
      isHeld: !!dragged,
      isClosedTo(id: string) {
        if (!dragged || dragged.from === id) return false
        const column = columnOf(id)
        return !column || !canDrop(dragged.card, column)
      },
    }),
    // oxlint-disable-next-line react/exhaustive-deps -- what may be dropped where is settled when the dragging begins
    [cards, placings, dragged],
  )

  const isAwaited = ({ id }: Column) => placings.some(({ isSaving, column }) => isSaving && id === column)
  const isUsed = ({ count }: Column) => !hidesEmpty || count > 0
  const used = columns.filter(isUsed)
  // At the end, so that nothing moves under the pointer.
  const unused = columns.filter(
    column => !isUsed(column) && (isAwaited(column) || (!!dragged && !board.isClosedTo(column.id))),
  )

  const frame = useRef<HTMLDivElement>(null)
  const element = useRef<HTMLDivElement>(null)
  /** The column in which the card would land that somebody holds. */
  const landing = useRef('')
  const held = useRef<AbortController>(null)
  const beginDragging = ({ draggableId, mode }: BeforeCapture) => {
    const [from = '', others] = [...cards].find(([, some]) => some.some(({ id }) => id === draggableId)) ?? []
    const card = others?.find(({ id }) => id === draggableId)
    flushSync(() => setDragged(card ? { card, from } : null)) // the columns are measured right after this
    if (mode !== 'SNAP' || !card || !element.current) return
    held.current = new AbortController()
    const open = [...(frame.current ?? element.current).querySelectorAll('[data-rfd-droppable-id]')]
      .map(each => each.getAttribute('data-rfd-droppable-id')!)
      .filter(id => id === from || canDrop(card, columnOf(id)!))
    showNextColumn(element.current, step => open[open.indexOf(landing.current) + step], held.current.signal)
  }
  /** Is read out, in the language of the page. */
  function sayPlace({ source, destination }: Partial<DragUpdate> & DragStart, { announce }: ResponderProvided) {
    const { droppableId, index } = destination ?? source
    landing.current = droppableId
    const column = columnOf(droppableId)
    if (column) announce(`${column.label}, ${(index + 1).toLocaleString(language)}`)
  }

  async function drop({ draggableId, source, destination }: DropResult) {
    setDragged(null)
    held.current?.abort()
    const column = columnOf(destination?.droppableId)
    if (!dragged || !destination || !column) return
    const { card } = dragged
    const isMove = source.droppableId !== destination.droppableId
    if (isMove ? !canDrop(card, column) : source.index === destination.index) return
    const others = (cards.get(column.id) ?? []).filter(({ id }) => id !== draggableId)
    const placing: Placing<Card> = {
      card: isMove ? place(card, column) : card,
      column: column.id,
      before: others[destination.index]?.id ?? null,
      isSaving: isMove,
    }
    setPlacings(now => [...now.filter(each => each.card.id !== draggableId), placing])
    if (!isMove) return
    await move(card, column)
    setPlacings(now => now.map(each => (each === placing ? { ...placing, isSaving: false } : each)))
  }

  if (!used.length && !unused.length) return empty
  const shown = [...used, ...unused]
  const scrolled = (
    <div
      ref={board => {
        element.current = board
        return scrollFromLeft(board)
      }}
      className={classNames('board', className)}
      style={style}
    >
      {shown.filter(column => !isAtEdge?.(column)).map(children)}
      {/* Nothing can be dropped there. */}
      <div className={dragged ? 'hidden' : 'contents'}>{end}</div>
    </div>
  )
  return (
    <BoardContext value={board}>
      <DragDropContext
        dragHandleUsageInstructions={t(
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
        {isAtEdge ? (
          <div ref={frame} className="board-frame">
            {scrolled}
            <div className="board-edge" data-drop-beside>
              {shown.filter(isAtEdge).map(children)}
            </div>
          </div>
        ) : (
          scrolled
        )}
      </DragDropContext>
    </BoardContext>
  )
}
