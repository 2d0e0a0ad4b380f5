import { toDayKey } from '#common/core/days.ts'
import {
  findStatusOption,
  type Status,
  statusGroupOf,
  statusKey,
  type StatusRecord,
} from '#common/tasks/statusVocabulary.ts'
import { effectiveListStatuses } from '#common/tasks/statusWorkflow.ts'
import { type DueBucket, taskDueBucket, taskIsComplete } from '#common/tasks/taskVocabulary.ts'

const CLOSED_STATUS_VALUES = ['archived', 'cancelled', 'canceled', 'closed', 'completed']

type Task = Parameters<typeof taskIsComplete>[0] & {
  status?: string | null
  list_id?: string | null
  space_id?: string | null
  personal_list?: boolean
  due_date?: string | null
  is_archived?: boolean
  is_closed?: boolean | null
  is_completed?: boolean | null
}

interface Workflows {
  spaces?: readonly { id: string; statuses?: readonly Status[] | null }[]
  /** The signed-in person's own, for the tasks of their personal list. */
  personalStatuses?: readonly Status[]
}

/** Finds the statuses among which a task chooses, wherever it lies. */
export function createStatusesResolver({ spaces = [], personalStatuses = [] }: Workflows) {
  const bySpace = new Map(spaces.map(space => [space.id, space.statuses]))
  const byList = new Map<string, StatusRecord[]>()

  return (task: Task): readonly StatusRecord[] => {
    const { list_id, space_id, personal_list } = task
    const place = personal_list ? 'personal' : `${space_id ?? ''} ${list_id ?? ''}`
    let statuses = byList.get(place)
    if (!statuses) {
      statuses = personal_list
        ? effectiveListStatuses(personalStatuses)
        : effectiveListStatuses(bySpace.get(space_id ?? ''), list_id)
      byList.set(place, statuses)
    }
    return statuses
  }
}

/** Finds what the status of a task is among those of its own list. A task without one has the first. */
export function createTaskStatusResolver(workflows: Workflows) {
  const statusesOf = createStatusesResolver(workflows)
  return (task: Task): StatusRecord => {
    const { status } = task
    const statuses = statusesOf(task)
    return (status ? findStatusOption(statuses, task) : statuses[0]) ?? { value: status }
  }
}

const keyOf = (task: Task, status: Status) =>
  statusKey(
    (status && typeof status === 'object' ? status.value || status.status || status.name : status) || task.status,
  )

// Without its status, what the server has kept of that tells more than the word.

/** Whether nothing is left to do. */
export const isTaskComplete = (task: Task, status?: Status) =>
  (status ? null : task.is_completed) ?? taskIsComplete(task, status, keyOf(task, status))

/** Whether a task is put away, so that only its status can change. */
export function isTaskClosed(task: Task, status?: Status) {
  if (task.is_closed || task.is_archived) return true
  if (!status && task.is_closed === false) return false
  const group = statusGroupOf(status)
  return group ? group === 'closed' : CLOSED_STATUS_VALUES.includes(keyOf(task, status))
}

/** As people name statuses in their language. The Turkish İ loses its dot in a key, which leaves a gap. */
const cancelled = /cancel|لغو|کنسل|i[\u0307_]?ptal/
const archived = /archiv|بایگانی|آرشیو|arşiv/

/** Whether a status that leaves nothing to do says that the work was given up. Its key stays when people give it another name. */
export function isCalledOff(status: Pick<StatusRecord, 'value' | 'name' | 'group'>) {
  const name = (status.name || status.value || '').toLowerCase()
  return cancelled.test(name) || (status.group === 'closed' && archived.test(name))
}

/** Whether a task still has to be done, as the server has kept it: it goes on to the next sprint, and its days count. */
export const isTaskLeft = ({ is_completed, is_closed, is_archived }: Task) =>
  !is_completed && !is_closed && !is_archived

export const taskDueBucketAt = (task: Task, now = new Date()) => taskDueBucket(task, toDayKey(now), toDayKey)

/** How many open tasks are due when, all of them in `total`, and how many are complete. */
export function countTasksByDueBucket(
  tasks: readonly Task[],
  statusOf: (task: Task) => Status = () => null,
  now = new Date(),
) {
  const counts: Record<DueBucket | 'total' | 'completed', number> = {
    today: 0,
    overdue: 0,
    next: 0,
    unscheduled: 0,
    total: 0,
    completed: 0,
  }
  for (const task of tasks) {
    if (isTaskComplete(task, statusOf(task))) counts.completed++
    else {
      counts.total++
      counts[taskDueBucketAt(task, now)]++
    }
  }
  return counts
}
