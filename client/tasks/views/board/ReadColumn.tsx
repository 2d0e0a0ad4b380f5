import type { ReactNode } from 'react'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import { UnreadTasks } from '#client/tasks/rows/UnreadTasks.tsx'
import { type ListedTasks, useSectionTasks } from '#client/tasks/rows/useSectionTasks.ts'
import type { FactsOfCard } from '#client/tasks/views/board/BoardCard.tsx'
import { TaskColumn } from '#client/tasks/views/board/TaskColumn.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'

interface ReadColumnProps extends ListedTasks {
  column: CountedStatus
  /** The search finds just the tasks of this column, which need no further sorting out. */
  isFound?: boolean
  Facts?: FactsOfCard
  mark?: ReactNode
  children?: ReactNode
}

/** A column that reads its cards by itself, as far as they are not there yet. */
export function ReadColumn({ column, isFound, Facts, mark, children, ...listed }: ReadColumnProps) {
  const { values, count } = column
  const { tasks, isLoading, error, reload, loadMore } = useSectionTasks({
    ...listed,
    values: isFound ? undefined : values,
    count,
  })
  return (
    <TaskColumn column={column} tasks={tasks} loadMore={loadMore} Facts={Facts} mark={mark}>
      {!tasks.length && isLoading && <Skeleton className="h-16" />}
      {error && !tasks.length && <UnreadTasks error={error} reload={reload} />}
      {children}
    </TaskColumn>
  )
}
