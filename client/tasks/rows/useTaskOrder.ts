import { useTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import { useTaskTable } from '#client/tasks/TaskTable.tsx'
import { taskSearchOrder } from '#common/tasks/taskSearchOrder.ts'

/** The order of a `TaskTable`, for the searches that fill it. The tasks lie in this place. */
export function useTaskOrder(place: Parameters<typeof useTaskPriorities>[0]) {
  const { statuses, sprints, sortField, sortDirection } = useTaskTable()
  const priorities = useTaskPriorities(place)
  return taskSearchOrder({ sortField, sortDirection, statuses, priorities, sprints })
}
