import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useSteady } from '#client/core/data/useSteady.ts'
import type { ListLayoutProps } from '#client/tasks/ListLayout.ts'
import { useTaskOrder } from '#client/tasks/rows/useTaskOrder.ts'
import { withParents } from '#client/tasks/views/gantt/ganttRows.ts'
import { TableGantt } from '#client/tasks/views/gantt/TableGantt.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

/** Without a list the tasks come from several. */
type ListGanttProps = Pick<ListLayoutProps, 'search' | 'preferences'> & Partial<Pick<ListLayoutProps, 'list'>>

/** A list as a chart. The subtasks of a parent may come from anywhere in the list, which is then read to its end. */
export default function ListGantt({ list, search, preferences }: ListGanttProps) {
  const { showSubtasks } = preferences
  const order = useTaskOrder({ list_id: list?.id, space_id: list?.space_id })
  const { records, hasMore, loadMore, isLoading, error, reload } = useSteady(
    useRecords('Task', { ...search, ...order, projection: 'task_list', limit: 500 }, { isWhole: showSubtasks }),
  )
  const tasks = useMemo(() => (hasMore ? withParents(records) : records), [records, hasMore])
  if (!records.length && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
  return <TableGantt tasks={tasks} showsSubtasks={showSubtasks} onNearEnd={hasMore ? loadMore : undefined} />
}
