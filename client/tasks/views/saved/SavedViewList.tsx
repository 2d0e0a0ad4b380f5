import { TaskSections } from '#client/tasks/rows/TaskSections.tsx'
import type { SavedViewProps } from '#client/tasks/shared/SavedViewType.ts'
import { TaskHead } from '#client/tasks/shared/TaskHead.tsx'

/** The tasks of a saved view as rows. */
export default function SavedViewList({ tasks, search, columns, catalogue, preferences, onChange }: SavedViewProps) {
  return (
    <>
      {preferences.showColumns && <TaskHead catalogue={catalogue} onChange={onChange} />}
      <TaskSections
        listId=""
        {...search}
        newest={tasks}
        sections={columns.filter(({ count }) => count > 0)}
        preferences={preferences}
        onChange={onChange}
      />
    </>
  )
}
