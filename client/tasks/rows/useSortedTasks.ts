import { useMemo } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTaskTable } from '#client/tasks/shared/TaskTable.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { sortTasks } from '#common/tasks/taskListSorting.ts'

/** Tasks in the order that the person has chosen for the table, unless they are in it already. */
export function useSortedTasks(tasks: readonly RecordOf<'Task'>[], isSorted = false) {
  const { language } = useLanguage()
  const { statuses, sortField, sortDirection } = useTaskTable()
  return useMemo(() => {
    if (isSorted) return tasks
    const statusOrder = new Map(statuses.map(({ value }, at) => [value ?? '', at]))
    return sortTasks(tasks, { field: sortField, direction: sortDirection, statusOrder, locale: language })
  }, [tasks, isSorted, statuses, sortField, sortDirection, language])
}
