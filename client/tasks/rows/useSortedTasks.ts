/*
 * Sorts tasks by the field and direction that the table holds, and remembers the result until the
 * tasks or something they are sorted by changes. The table also supplies the statuses and sprints,
 * whose order and names the sorting needs.
 */
import { useMemo } from 'react'
import { useTaskPriorityCatalog } from '#client/core/tasks/useTaskPriorities.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTaskTable } from '#client/tasks/TaskTable.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { prioritiesForTask } from '#common/tasks/priorities.ts'
import { sortTasks } from '#common/tasks/taskListSorting.ts'

/** Tasks in the order that the person has chosen for the table, unless they are in it already. */
export function useSortedTasks(tasks: readonly RecordOf<'Task'>[], isSorted = false) {
  const { language } = useLanguage()
  const priorities = useTaskPriorityCatalog()
  const { statuses, sprints, sortField, sortDirection } = useTaskTable()
  return useMemo(() => {
    // The very same array goes back, so its identity stays the caller's.
    if (isSorted) return tasks
    // Statuses rank by their position in the table: the first gets 0, the second 1.
    const statusOrder = new Map(statuses.map(({ value }, at) => [value ?? '', at]))
    const sprintNames = new Map(sprints?.map(({ id, name }) => [id, name]))
    return sortTasks(tasks, {
      field: sortField,
      direction: sortDirection,
      statusOrder,
      prioritiesOf: task => prioritiesForTask(priorities, task),
      // Tasks carry the id of a sprint, but sort by its name.
      getValue: ({ sprint_id }, field) => (field === 'sprint' ? sprintNames.get(sprint_id ?? '') : undefined),
      locale: language,
    })
  }, [tasks, isSorted, priorities, statuses, sprints, sortField, sortDirection, language])
}
