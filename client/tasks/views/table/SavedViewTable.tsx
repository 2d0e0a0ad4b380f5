/*
 * Passes a saved view's tasks, search and preferences to `TableView`, leaving out the columns that
 * count no tasks and giving no `onAdd` of its own.
 */
import type { SavedViewProps } from '#client/tasks/views/SavedViewType.ts'
import { TableView } from '#client/tasks/views/table/TableView.tsx'

/** The tasks of a saved view as a table. */
export default function SavedViewTable({ tasks, search, columns, ...props }: SavedViewProps) {
  return (
    <TableView
      listId=""
      {...search}
      newest={tasks}
      sections={columns.filter(({ count }) => count > 0)}
      catalogue={props.catalogue}
      preferences={props.preferences}
      onChange={props.onChange}
    />
  )
}
