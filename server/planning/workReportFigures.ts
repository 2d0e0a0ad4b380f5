import { normalizeEmail } from '#common/access/principals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import { planningSum } from '#common/planning/planningDays.ts'
import type { WorkReport } from '#common/planning/workReport.ts'
import { countTasks, isDone, isOpenWork, type Tasks } from '#server/planning/shared/countTasks.ts'

/** Time that was logged on tasks, and what they hold besides. */
export const secondsSpent = (logged: string | number = 0, trackedMinutes?: string | number | null) =>
  Number(logged) + Number(trackedMinutes ?? 0) * 60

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

export interface TasksOfPerson extends Tasks {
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
    tasks.filter(group => group.by[2] && (isOpenWork(group) || isDone(group))),
    ({ by: [, , email] }) => normalizeEmail(email),
  )
  const members = [...(people ?? new Set([...work.keys(), ...hoursOf.keys()]))].map(email => {
    const own = work.get(email) ?? []
    const open = own.filter(isOpenWork)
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
