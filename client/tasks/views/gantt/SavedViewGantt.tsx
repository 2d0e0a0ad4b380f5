import type { SavedViewProps } from '#client/tasks/shared/SavedViewType.ts'
import { TableGantt } from '#client/tasks/views/gantt/TableGantt.tsx'

/** A saved view as a chart. */
export default function SavedViewGantt({ tasks, loadMore, preferences }: SavedViewProps) {
  return <TableGantt tasks={tasks} showsSubtasks={preferences.showSubtasks} onNearEnd={loadMore} />
}
