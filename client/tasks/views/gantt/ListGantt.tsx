import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { UnreadRecords } from '#client/spaces/shared/UnreadRecords.tsx'
import { useSortedTasks } from '#client/tasks/rows/useSortedTasks.ts'
import type { ListLayoutProps } from '#client/tasks/shared/ListLayout.ts'
import { TableGantt } from '#client/tasks/views/gantt/TableGantt.tsx'

/** A list as a chart. A parent has its subtasks from anywhere in the list, so all of it is read, page after page. */
export default function ListGantt({ search, preferences }: Pick<ListLayoutProps, 'search' | 'preferences'>) {
  const { records, hasMore, isLoading, error, reload } = useRecords(
    'Task',
    { ...search, projection: 'task_list', limit: 500 },
    { isWhole: true },
  )
  const tasks = useSortedTasks(records)
  const shown = useMemo(() => {
    if (!hasMore) return tasks
    // Subtasks wait for their parents, instead of moving there later.
    const ids = new Set(tasks.map(({ id }) => id))
    return tasks.filter(({ parent_task_id: parent }) => !parent || ids.has(parent))
  }, [tasks, hasMore])
  if (!records.length && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
  return <TableGantt tasks={shown} showsSubtasks={preferences.showSubtasks} />
}
