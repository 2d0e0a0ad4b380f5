/*
 * Charts the tasks it is handed, and holds back subtasks whose parent has not arrived for as long
 * as there is a loadMore.
 */
import { useMemo } from 'react'
import { withParents } from '#client/tasks/views/gantt/ganttRows.ts'
import { TableGantt } from '#client/tasks/views/gantt/TableGantt.tsx'
import type { SavedViewProps } from '#client/tasks/views/SavedViewType.ts'

/** A saved view as a chart. */
export default function SavedViewGantt({ tasks, loadMore, preferences }: SavedViewProps) {
  const hasMore = !!loadMore
  const shown = useMemo(() => (hasMore ? withParents(tasks) : tasks), [tasks, hasMore])
  // Once loadMore is gone, the remaining orphans appear as rows of their own.
  return <TableGantt tasks={shown} showsSubtasks={preferences.showSubtasks} onNearEnd={loadMore} />
}
