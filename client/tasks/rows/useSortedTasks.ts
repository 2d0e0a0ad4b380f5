import { useMemo } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTaskTable } from '#client/tasks/TaskTable.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { sortTasks } from '#common/tasks/taskListSorting.ts'

/** Tasks in the order that the person has chosen for the table, unless they are in it already. */
export function useSortedTasks(tasks: readonly RecordOf<'Task'>[], isSorted = false) {
  const { language } = useLanguage()
  const { statuses, sprints, sortField, sortDirection } = useTaskTable()
  return useMemo(() => {
    if (isSorted) return tasks
    const statusOrder = new Map(statuses.map(({ value }, at) => [value ?? '', at]))
    const sprintNames = new Map(sprints?.map(({ id, name }) => [id, name]))
    return sortTasks(tasks, {
      field: sortField,
      direction: sortDirection,
      statusOrder,
      getValue: ({ sprint_id }, field) => (field === 'sprint' ? sprintNames.get(sprint_id ?? '') : undefined),
      locale: language,
    })
  }, [tasks, isSorted, statuses, sprints, sortField, sortDirection, language])
}
