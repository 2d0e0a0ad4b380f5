import type { DraggableProvided } from '@hello-pangea/dnd'
import {
  type CSSProperties,
  type ReactNode,
  startTransition,
  useEffect,
  useLayoutEffect,
  useMemo,
  useState,
} from 'react'
import { useNumber } from '#client/core/text/useNumber.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { arrangeCards, type Placing } from '#client/ui/table/arrangeCards.ts'
import { type BoardPlace, useBoard } from '#client/ui/table/boardContext.ts'
import { ZoomAwareDroppable } from '#client/ui/viewport/ZoomAwareDragAndDrop.tsx'

/** Each of them is measured when somebody takes up a card. */
const FIRST_CARDS = 30
const MORE_CARDS = 100
/** None is lower. */
const CARD_HEIGHT = 56

interface BoardColumnProps<Card> {
  column: BoardPlace
  /** Those of the column that are read. */
  cards: readonly Card[]
  /** Reads more of them, if there are more. */
  loadMore?: () => void
  /** The colour that the heading takes on. */
  tone?: string
  /** A function hears of a card from elsewhere that somebody holds over the column. */
  heading: ReactNode | ((gained?: Card) => ReactNode)
  /** Draws a card: a `ZoomAwareDraggable` with a `board-card` in it. */
  drawCard: (card: Card, index: number) => ReactNode
  /** Draws the card that follows the pointer. */
  drawDragged: (card: Card, provided: DraggableProvided) => ReactNode
  /** Says how many more there are. */
  nameMore: (count: string) => string
  /** Shows where there are none. */
  empty?: ReactNode
  className?: string
  /** Stands below the cards. */
  children?: ReactNode
}

/** One column of a `Board`. */
export function BoardColumn<Card extends { id: string }>(props: BoardColumnProps<Card>) {
  const {
    column,
    cards: read,
    loadMore,
    tone,
    heading,
    drawCard,
    drawDragged,
    nameMore,
    empty,
    className,
    children,
  } = props
  const number = useNumber()
  const { cards, placings, isHeld, isClosedTo } = useBoard()
  const [most, setMost] = useState(() => Math.min(FIRST_CARDS, Math.ceil(window.innerHeight / CARD_HEIGHT)))
  const { id, label, count } = column
  // All cards of a board are of one sort.
  const latest = useMemo(() => arrangeCards(id, read, placings as readonly Placing<Card>[]), [id, read, placings])
  const [arranged, setArranged] = useState(latest)
  if (!isHeld && arranged !== latest) setArranged(latest)
  useLayoutEffect(() => {
    cards.set(id, arranged)
    return () => void cards.delete(id)
  }, [cards, id, arranged])

  const hasCards = arranged.length > 0
  useEffect(() => {
    // People see the first ones before the browser draws those below them.
    if (hasCards) startTransition(() => setMost(now => Math.max(now, FIRST_CARDS)))
  }, [hasCards])

  const shown = arranged.slice(0, most)
  const hasMore = most >= FIRST_CARDS && (arranged.length > most || !!loadMore)
  const findHeld = (held: string) => {
    for (const some of cards.values()) for (const card of some) if (card.id === held) return card as Card
  }
  return (
    <ZoomAwareDroppable
      droppableId={id}
      isDropDisabled={isClosedTo(id)}
      // At the top of the page, since the board would cut it.
      renderClone={(provided, _, { source }) => drawDragged(arranged[source.index]!, provided)}
    >
      {({ innerRef, droppableProps, placeholder }, { isDraggingOver, draggingOverWith, draggingFromThisWith }) => (
        <section
          className={classNames('board-column', className)}
          aria-label={label}
          style={tone ? ({ '--tone': tone } as CSSProperties) : undefined}
        >
          {typeof heading === 'function'
            ? heading(draggingOverWith && !draggingFromThisWith ? findHeld(draggingOverWith) : undefined)
            : heading}
          <div ref={innerRef} {...droppableProps} className={classNames('board-cards', isDraggingOver && 'is-target')}>
            {shown.map(drawCard)}
            {placeholder}
            {!arranged.length && !isDraggingOver && !count && empty}
            {hasMore && count > shown.length && (
              <Button
                variant="ghost"
                size="sm"
                onClick={() => {
                  setMost(most + MORE_CARDS)
                  if (arranged.length < most + MORE_CARDS) loadMore?.()
                }}
              >
                {nameMore(number(count - shown.length))}
              </Button>
            )}
            {children}
          </div>
        </section>
      )}
    </ZoomAwareDroppable>
  )
}
