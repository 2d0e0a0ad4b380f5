import { normalizeEmail } from '#common/access/principals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import { planningSum } from '#common/planning/planningDays.ts'
import type { WorkReport } from '#common/planning/workReport.ts'

/** Tasks of one list or one person that are alike in this. */
export interface Tasks {
  by: readonly [isCompleted: string, isArchived: string, listOrPerson: string]
  count: number
  counts?: { overdue?: number }
}

const isCompleted = ({ by: [isCompleted] }: Tasks) => isCompleted === 'true'
/** What was put away and never finished is no work any more. */
const isOpen = (tasks: Tasks) => !isCompleted(tasks) && tasks.by[1] !== 'true'

/** Time that was logged on tasks, and what they hold besides. */
export const secondsSpent = (logged: string | number = 0, trackedMinutes?: string | number | null) =>
  Number(logged) + Number(trackedMinutes ?? 0) * 60

export function countTasks(tasks: readonly Tasks[]) {
  const open = tasks.filter(isOpen)
  return {
    open: planningSum(open.map(({ count }) => count)),
    overdue: planningSum(open.map(({ counts }) => counts?.overdue ?? 0)),
    completed: planningSum(tasks.filter(isCompleted).map(({ count }) => count)),
  }
}

interface TasksOfList extends Tasks {
  sum: { logged_seconds: string; tracked_time_minutes: string }
}

/** By lists, those with the most tasks first. All that the reader may not see are one without a name. */
export function countProjects(
  tasks: readonly TasksOfList[],
  names: ReadonlyMap<string, string>,
): WorkReport['projects'] {
  const groups = groupBy(tasks, ({ by: [, , list] }) => (names.has(list) ? list : ''))
  return [...groups]
    .map(([id, group]) => ({
      id,
      name: names.get(id) ?? '',
      ...countTasks(group),
      spent_seconds: planningSum(group.map(({ sum }) => secondsSpent(sum.logged_seconds, sum.tracked_time_minutes))),
    }))
    .filter(({ open, completed }) => open + completed)
    .toSorted((one, other) => other.open + other.completed - one.open - one.completed)
}

interface TasksOfPerson extends Tasks {
  counts: { overdue: number; urgent: number }
  sum: { time_estimate_minutes: string }
  numbers: { time_estimate_minutes: number }
}

interface Asked {
  /** Whose work the report is about, or null for all who have some. */
  people: readonly string[] | null
  /** What each of them has logged. */
  hoursOf: ReadonlyMap<string, number>
  /** Null if the reader may not see it. */
  secondsOf: (email: string) => number | null
}

/** What each person has to do and has done: those of whom the report is in their order, else those with the most first. */
export function countMembers(
  tasks: readonly TasksOfPerson[],
  { people, hoursOf, secondsOf }: Asked,
): WorkReport['chart_members'] {
  const work = groupBy(
    tasks.filter(group => group.by[2] && (isOpen(group) || isCompleted(group))),
    ({ by: [, , email] }) => normalizeEmail(email),
  )
  const members = [...(people ?? new Set([...work.keys(), ...hoursOf.keys()]))].map(email => {
    const own = work.get(email) ?? []
    const open = own.filter(isOpen)
    const counts = countTasks(own)
    return {
      email,
      assigned_open: counts.open,
      assigned_overdue: counts.overdue,
      ...counts,
      high_priority: planningSum(open.map(group => group.counts.urgent)),
      estimated_minutes: planningSum(open.map(({ sum }) => Number(sum.time_estimate_minutes))),
      estimated_count: planningSum(open.map(({ numbers }) => numbers.time_estimate_minutes)),
      seconds: secondsOf(email),
    }
  })
  return people ? members : members.toSorted((one, other) => other.open - one.open || other.overdue - one.overdue)
}
