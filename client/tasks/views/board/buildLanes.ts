import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import type { RecordOf } from '#common/core/records.ts'
import { statusKey, type StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { compareStatusOrder } from '#common/tasks/statusWorkflow.ts'
import { taskStatusIn } from '#common/tasks/taskStatusState.ts'
import { sortByStoredOrder } from '#common/tasks/viewPreferences.ts'

type Task = RecordOf<'Task'>

/** A status that tasks have or can get, whichever lists know it and however they write it: its value is its key. */
export interface Lane extends CountedStatus {
  tasks: Task[]
}

/** What a board of tasks from any lists consists of, in the order that somebody has given it. */
export function buildLanes(
  tasks: readonly Task[],
  statusesOf: (task: Task) => readonly StatusRecord[],
  statusOrder: readonly string[] = [],
): Lane[] {
  const lanes = new Map<string, Lane>()
  function laneOf(status: StatusRecord) {
    const key = statusKey(status.value)
    const lane = lanes.get(key) ?? { status: { ...status, value: key }, values: [], count: 0, tasks: [] }
    return lanes.set(key, lane).get(key)!
  }
  for (const task of tasks) {
    const statuses = statusesOf(task)
    statuses.forEach(laneOf)
    const lane = laneOf(taskStatusIn(statuses, task))
    lane.count = lane.tasks.push(task)
    if (!lane.values.includes(task.status ?? '')) lane.values.push(task.status ?? '')
  }
  const inOrder = [...lanes.values()].toSorted((one, other) => compareStatusOrder(one.status, other.status))
  return sortByStoredOrder(inOrder, statusOrder, ({ status }) => status.value!)
}
