import type { ReactNode } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import { BoardCard, DraggedCard, type FactsOfCard } from '#client/tasks/views/board/BoardCard.tsx'
import { useText } from '#client/tasks/views/board/copy.ts'
import { statusPlace } from '#client/tasks/views/board/statusPlace.ts'
import { RiridaBoard } from '#client/ui/icons/RiridaBoard.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { BoardColumn } from '#client/ui/table/BoardColumn.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface TaskColumnProps {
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
export function TaskColumn({ column, tasks, loadMore, Facts, mark, children }: TaskColumnProps) {
  const t = useText()
  const { language } = useLanguage()
  const place = statusPlace(column, language)
  const { status } = column
  return (
    <BoardColumn
      column={place}
      cards={tasks}
      loadMore={loadMore}
      tone={status.color || undefined}
      heading={
        <h2>
          {mark ?? <StatusProgressCircle status={status} size={16} aria-hidden />}
          <bdi>{place.label}</bdi>
          <Badge variant="outline">{place.count}</Badge>
        </h2>
      }
      drawCard={(task, index) => <BoardCard key={task.id} task={task} index={index} Facts={Facts} />}
      drawDragged={(task, provided) => <DraggedCard task={task} provided={provided} Facts={Facts} />}
      nameMore={count => t('Load more tasks ({0})', count)}
      empty={
        <div aria-hidden className="board-empty">
          <RiridaBoard size={20} />
          <b>{t('No tasks yet')}</b>
          {t('Drag tasks here or create a new one.')}
        </div>
      }
    >
      {children}
    </BoardColumn>
  )
}
