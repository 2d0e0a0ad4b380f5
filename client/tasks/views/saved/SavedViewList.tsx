import { TaskSections } from '#client/tasks/rows/TaskSections.tsx'
import { TaskHead } from '#client/tasks/TaskHead.tsx'
import { TaskRows } from '#client/tasks/TaskRows.tsx'
import type { SavedViewProps } from '#client/tasks/views/SavedViewType.ts'

/** The tasks of a saved view as rows. */
export default function SavedViewList(props: SavedViewProps) {
  const { tasks, loadMore, search, columns, catalogue, preferences, onChange } = props
  return (
    <>
      {preferences.showColumns && <TaskHead catalogue={catalogue} onChange={onChange} />}
      {preferences.groupBy === 'none' ? (
        <TaskRows tasks={tasks} onNearEnd={loadMore} />
      ) : (
        <TaskSections
          listId=""
          {...search}
          newest={tasks}
          sections={columns.filter(({ count }) => count > 0)}
          preferences={preferences}
          onChange={onChange}
        />
      )}
    </>
  )
}
