import { type CSSProperties, type ReactNode, useLayoutEffect, useMemo, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import { arrangeCards } from '#client/tasks/views/board/arrangeCards.ts'
import { BoardCard, DraggedCard, type FactsOfCard } from '#client/tasks/views/board/BoardCard.tsx'
import { columnId, useBoard } from '#client/tasks/views/board/boardContext.ts'
import { useText } from '#client/tasks/views/board/copy.ts'
import { RiridaBoard } from '#client/ui/icons/RiridaBoard.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { ZoomAwareDroppable } from '#client/ui/viewport/ZoomAwareDragAndDrop.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'

/** Each of them is measured when somebody takes up a card. */
const FIRST_CARDS = 30
const MORE_CARDS = 100

interface BoardColumnProps {
  column: CountedStatus
  tasks: readonly RecordOf<'Task'>[]
  /** Reads more of them, if there are more. */
  loadMore?: () => void
  /** What the cards say beside their titles, if not the usual. */
  Facts?: FactsOfCard
  /** Stands before the name of the column, if not the ring of a status. */
  mark?: ReactNode
  /** Stands below the cards. */
  children?: ReactNode
}

/** The tasks of one status. */
export function BoardColumn({ column, tasks, loadMore, Facts, mark, children }: BoardColumnProps) {
  const t = useText()
  const { language } = useLanguage()
  const { cards, placings, isHeld, isClosedTo } = useBoard()
  const [most, setMost] = useState(FIRST_CARDS)
  const id = columnId(column)
  const { status, count } = column
  const latest = useMemo(() => arrangeCards(id, tasks, placings), [id, tasks, placings])
  const [arranged, setArranged] = useState(latest)
  if (!isHeld && arranged !== latest) setArranged(latest)
  useLayoutEffect(() => {
    cards.set(id, arranged)
    return () => void cards.delete(id)
  }, [cards, id, arranged])

  const label = localizedStatusLabel(status, language)
  const shown = arranged.slice(0, most)
  const hasMore = arranged.length > most || !!loadMore
  return (
    <section
      className="task-board-column"
      aria-label={label}
      style={{ '--tone': status.color || undefined } as CSSProperties}
    >
      <h2>
        {mark ?? <StatusProgressCircle status={status} size={16} aria-hidden />}
        <bdi>{label}</bdi>
        <Badge variant="outline">{count}</Badge>
      </h2>
      <ZoomAwareDroppable
        droppableId={id}
        isDropDisabled={isClosedTo(column)}
        // At the top of the page, since the board would cut it.
        renderClone={(provided, _, { source }) => (
          <DraggedCard task={arranged[source.index]!} provided={provided} Facts={Facts} />
        )}
      >
        {({ innerRef, droppableProps, placeholder }, { isDraggingOver }) => (
          <div
            ref={innerRef}
            {...droppableProps}
            className={classNames('task-board-cards', isDraggingOver && 'is-target')}
          >
            {shown.map((task, index) => (
              <BoardCard key={task.id} task={task} index={index} Facts={Facts} />
            ))}
            {placeholder}
            {!arranged.length && !isDraggingOver && !count && (
              <div aria-hidden className="task-board-empty">
                <RiridaBoard size={20} />
                <b>{t('No tasks yet')}</b>
                {t('Drag tasks here or create a new one.')}
              </div>
            )}
            {hasMore && count > shown.length && (
              <Button
                variant="ghost"
                size="sm"
                onClick={() => {
                  setMost(most + MORE_CARDS)
                  if (arranged.length < most + MORE_CARDS) loadMore?.()
                }}
              >
                {t('Load more tasks ({0})', (count - shown.length).toLocaleString(language))}
              </Button>
            )}
            {children}
          </div>
        )}
      </ZoomAwareDroppable>
    </section>
  )
}
