import { countTasks } from '#client/tasks/list/chooseStatuses.ts'
import type { ListLayoutProps } from '#client/tasks/ListLayout.ts'
import { SectionTasks } from '#client/tasks/rows/TaskSection.tsx'
import { TaskHead } from '#client/tasks/TaskHead.tsx'
import { TaskTable, useTaskTable } from '#client/tasks/TaskTable.tsx'
import { TASK_VIEW_FIELDS } from '#common/tasks/viewPreferences.ts'

const fields = ['name', 'assignee', 'status']

/** Who does what in a list, and how far it is. */
export default function ListTeamView({ list, newest, columns, search, onChange }: ListLayoutProps) {
  const { statuses, level, sortField, sortDirection } = useTaskTable()
  return (
    <TaskTable {...{ list, level, statuses, fields, sortField, sortDirection }} showsSubtasks={false}>
      <TaskHead catalogue={TASK_VIEW_FIELDS} onChange={onChange} />
      <SectionTasks
        listId={list.id}
        where={search.where}
        newest={newest}
        count={countTasks(columns)}
        values={search.query?.status ? columns.flatMap(({ values }) => values) : undefined}
      />
    </TaskTable>
  )
}
