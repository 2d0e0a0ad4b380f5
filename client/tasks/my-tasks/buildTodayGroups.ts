import { normalizeEmail } from '#common/access/principals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { relativeRank, type TaskPriority } from '#common/tasks/priorities.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { isTaskAssignedToUser } from '#common/tasks/taskInvolvement.ts'
import { isTaskClosed, isTaskComplete, taskDueBucketAt } from '#common/tasks/taskStatusState.ts'

export const TODAY_GROUPS = ['today', 'overdue', 'next', 'unscheduled', 'closed'] as const
export type TodayGroup = (typeof TODAY_GROUPS)[number]

/** What somebody wants to see of their day. None of them means everything. */
export const TODAY_FILTERS = ['todo', 'done', 'delegated'] as const
export type TodayFilter = (typeof TODAY_FILTERS)[number]

type Task = RecordOf<'Task'>

interface TodayOptions {
  filters: readonly TodayFilter[]
  /** The person's own. */
  email: string
  statusOf: (task: Task) => StatusRecord
  /** Among which each chooses. */
  prioritiesOf?: (task: Task) => readonly TaskPriority[]
  now?: Date
}

/** Whether the person has made the task for others. */
export const isDelegated = (task: Task, email: string) =>
  normalizeEmail(task.created_by) === normalizeEmail(email) &&
  !!task.assignee_emails?.length &&
  !isTaskAssignedToUser(task, { email })

/**
 * Somebody's tasks by when they are due. What was late but is done by now stands nowhere, and a subtask without a day of its
 * own only below its task, unless others do that one. Their own come before what they have given to others, and the urgent ones
 * first.
 */
export function buildTodayGroups(
  tasks: readonly Task[],
  { filters, email, statusOf, prioritiesOf, now }: TodayOptions,
) {
  const groups: Record<TodayGroup, Task[]> = { today: [], overdue: [], next: [], unscheduled: [], closed: [] }
  for (const task of tasks) {
    const status = statusOf(task)
    const isComplete = isTaskComplete(task, status)
    const group = isTaskClosed(task, status) ? 'closed' : taskDueBucketAt(task, now)
    if (group === 'overdue' && isComplete) continue
    const fits: Record<TodayFilter, boolean> = {
      todo: !isComplete,
      done: isComplete,
      delegated: isDelegated(task, email),
    }
    if (group === 'closed' || !filters.length || filters.some(filter => fits[filter])) groups[group].push(task)
  }
  const standing = [...groups.today, ...groups.overdue, ...groups.next, ...groups.unscheduled]
  const known = new Map(standing.map(task => [task.id, task]))
  groups.unscheduled = groups.unscheduled.filter(task => {
    const parent = known.get(task.parent_task_id ?? '')
    return !parent || (isDelegated(parent, email) && !isDelegated(task, email))
  })
  const rankOf = (task: Task) => relativeRank(task.priority, prioritiesOf?.(task))
  const compare = (one: Task, other: Task) =>
    Number(isDelegated(one, email)) - Number(isDelegated(other, email)) || rankOf(other) - rankOf(one)
  for (const group of Object.values(groups)) group.sort(compare)
  return groups
}
