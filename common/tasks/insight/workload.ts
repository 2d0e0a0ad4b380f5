import type { Day } from '#common/core/days.ts'
import { allocatedMinutes, estimateMinutes } from '#common/planning/planningEffort.ts'
import type { TaskFields } from '#common/tasks/records.ts'

export interface WorkloadTask {
  id: string
  taskNumber?: number
  title: string
  /** How much of its work falls into the range, if somebody has estimated it. */
  allocatedSec: number | null
}

export interface WorkloadPerson {
  /** By which their capacity is known. */
  email?: string
  user: { name: string; email: string }
  /** The largest first. */
  tasks: WorkloadTask[]
  /** Further tasks of somebody who has very many. */
  rest?: { count: number; allocatedSec: number; isEstimated: boolean }
}

export interface WorkloadReport {
  range: { from: Day; to: Day }
  /** Those with the most work first. */
  users: WorkloadPerson[]
}

type PlannedTask = Pick<TaskFields, 'title' | 'assignee_emails' | 'start_date' | 'due_date'> & {
  id: string
  task_number?: number
}

interface Rules {
  from: Day
  to: Day
  /** Whether tasks count that nobody has estimated. */
  withUnestimated: boolean
  /** How long such a task is taken to last. Without this nobody knows. */
  fallbackSec: number
}

const MOST_TASKS = 50

/** What a task means for the range, or nothing if it does not fall into it. */
function allocate(task: PlannedTask, { from, to, withUnestimated, fallbackSec }: Rules): WorkloadTask | null {
  const { id, task_number: taskNumber, title } = task
  const own = estimateMinutes(task)
  if (own === null && !withUnestimated) return null
  const estimate = own ?? (fallbackSec ? fallbackSec / 60 : null)
  // Without an estimate, any length tells whether the days of the task lie in the range.
  const minutes = allocatedMinutes({ ...task, estimate: estimate ?? 1 }, from, to)
  if (minutes === null || (minutes === 0 && estimate !== 0)) return null
  return { id, taskNumber, title, allocatedSec: estimate === null ? null : Math.round(minutes * 60) }
}

const sumOf = (tasks: readonly WorkloadTask[]) => tasks.reduce((sum, { allocatedSec }) => sum + (allocatedSec ?? 0), 0)
const isEstimated = (tasks: readonly WorkloadTask[]) => tasks.every(({ allocatedSec }) => allocatedSec !== null)

/** Who has how much to do in a range of days. Everybody who works on a task has all of it. */
export function planWorkload(tasks: readonly PlannedTask[], rules: Rules): WorkloadReport {
  const byPerson = new Map<string, WorkloadTask[]>()
  for (const task of tasks) {
    const work = allocate(task, rules)
    if (!work) continue
    for (const email of task.assignee_emails ?? []) byPerson.set(email, [...(byPerson.get(email) ?? []), work])
  }
  const users = [...byPerson]
    .map(([email, all]) => {
      const sorted = all.toSorted((one, other) => (other.allocatedSec ?? -1) - (one.allocatedSec ?? -1))
      const rest = sorted.slice(MOST_TASKS)
      const person: WorkloadPerson = { email, user: { name: email, email }, tasks: sorted.slice(0, MOST_TASKS) }
      if (rest.length) person.rest = { count: rest.length, allocatedSec: sumOf(rest), isEstimated: isEstimated(rest) }
      return { person, sum: sumOf(all) }
    })
    .toSorted((one, other) => other.sum - one.sum || one.person.user.email.localeCompare(other.person.user.email))
  return { range: { from: rules.from, to: rules.to }, users: users.map(({ person }) => person) }
}

/** The load of a person, in seconds, and which part of their time it takes, if both are known. */
export function loadOf({ tasks, rest }: WorkloadPerson, capacityHours?: number | null) {
  const capacity = capacityHours == null ? null : capacityHours * 3600
  const isKnown = tasks.some(({ allocatedSec }) => allocatedSec !== null)
  const sum = sumOf(tasks) + (rest?.allocatedSec ?? 0)
  const isWhole = isEstimated(tasks) && (rest?.isEstimated ?? true)
  return { allocated: isKnown ? sum : null, capacity, utilisation: capacity && isWhole ? sum / capacity : null }
}
