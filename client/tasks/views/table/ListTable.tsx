/*
 * Hands one list's columns, search and preferences to `TableView`, and keeps track of the section
 * in which a task is being written.
 */
import { useState } from 'react'
import { useTaskViewFields } from '#client/tasks/list/useTaskViewFields.ts'
import type { ListLayoutProps } from '#client/tasks/ListLayout.ts'
import { TableView } from '#client/tasks/views/table/TableView.tsx'

/** A list as a table. */
export default function ListTable({
  list,
  search,
  newest,
  columns,
  canAddTasks,
  preferences,
  onChange,
}: ListLayoutProps) {
  const { workspace_id: workspaceId, space_id: spaceId, id: listId } = list
  const { catalogue } = useTaskViewFields({ workspaceId, spaceId, listId })
  /** The status of the section in which a new task is written. */
  const [adding, setAdding] = useState<string | null>(null)
  // An empty column is left out unless a task is being written there, while `values` still names
  // the statuses of all columns, shown or not.
  return (
    <TableView
      catalogue={catalogue}
      listId={listId}
      where={search.where}
      newest={newest}
      sections={columns.filter(({ status, count }) => count > 0 || adding === status.value)}
      values={columns.flatMap(({ values }) => values)}
      preferences={preferences}
      onChange={onChange}
      adding={adding}
      onAdd={canAddTasks ? setAdding : undefined}
    />
  )
}
