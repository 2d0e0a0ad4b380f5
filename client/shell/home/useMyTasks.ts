import { useRecords } from '#client/core/data/useRecords.ts'
import { useAssignedMarks } from '#client/interactions/shared/useAssignedMarks.ts'
import { useNotPutAway } from '#client/ui/destination/useNotPutAway.ts'
import type { RecordOf } from '#common/core/records.ts'
import { assignedTo } from '#common/interactions/work/assignedTo.ts'

const soonest = { sort: 'due_date', projection: 'task_list', limit: 50 } as const

/** The open tasks that are somebody's to do, as far as they are due next: what they have made for others is not. */
export function useMyTasks(email: string) {
  const notPutAway = useNotPutAway()
  const made = useRecords('Task', {
    query: { created_by: email, assignee_email: null, is_completed: false, is_archived: false },
    where: notPutAway,
    ...soonest,
  })
  const { query, where } = assignedTo(useAssignedMarks(email))
  const assigned = useRecords('Task', {
    query: { ...query, is_completed: false, is_archived: false },
    where: [...where, ...notPutAway],
    ...soonest,
  })
  const lists = [made, assigned]
  const tasks = new Map<string, RecordOf<'Task'>>(lists.flatMap(({ records }) => records.map(task => [task.id, task])))
  return {
    tasks: [...tasks.values()],
    isLoading: lists.some(({ isLoading }) => isLoading),
    error: lists.find(({ error }) => error)?.error,
    reload: () => lists.forEach(({ reload }) => reload()),
  }
}
