import '#client/tasks/views/board/board.css'
import { type ReactNode, useMemo } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import { useText } from '#client/tasks/views/board/copy.ts'
import { statusPlace } from '#client/tasks/views/board/statusPlace.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Board } from '#client/ui/table/Board.tsx'
import type { RecordOf } from '#common/core/records.ts'

type Task = RecordOf<'Task'>

interface BoardViewProps<Column> {
  /** The statuses in their order, also those that no task has: they show while somebody looks for a place for a card. */
  columns: readonly Column[]
  canDropTaskInStatus: (task: Task, status: string) => boolean
  /** What the columns stand for, if not for the status of their tasks. */
  field?: 'status' | 'priority'
  /** Gives a task another status. Until that is over, the card stays where it was dropped. */
  moveTask: (task: Task, status: string) => Promise<unknown>
  /** Draws a column: a `TaskColumn`. */
  children: (column: Column) => ReactNode
  /** Stands after the last column. */
  end?: ReactNode
}

/** Tasks as cards in a column for each status, from one to the other of which people drag them. It stands in a `TaskTable`. */
export function BoardView<Column extends CountedStatus>(props: BoardViewProps<Column>) {
  const { columns, canDropTaskInStatus, field = 'status', moveTask, children, end } = props
  const t = useText()
  const { language } = useLanguage()
  const places = useMemo(
    () => columns.map(column => ({ ...statusPlace(column, language), value: column.status.value ?? '', column })),
    [columns, language],
  )
  return (
    <Board<Task, (typeof places)[number]>
      columns={places}
      hidesEmpty
      canDrop={(task, { value }) => canDropTaskInStatus(task, value)}
      place={(task, { value }) => ({ ...task, [field]: value })}
      move={(task, { value }) => moveTask(task, value)}
      end={end}
      empty={<AppEmptyState title={t('No columns to display.')} />}
    >
      {({ column }) => children(column)}
    </Board>
  )
}
