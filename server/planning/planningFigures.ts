/*
 * Adds evaluated tasks up to one set of figures, and splits them into groups that each get such a
 * set. The grouping calls planningFigures once per group, or twice for a person, and then sorts by
 * the figure that the view asks for. Hours and tasks are counted apart: time on a task that is
 * gone still counts, the task itself does not.
 */
import { groupBy } from '#common/core/groupBy.ts'
import type { EvaluatedRow } from '#common/planning/describePlanningRow.ts'
import { planningMedian, planningSum } from '#common/planning/planningDays.ts'
import { allocatedMinutes } from '#common/planning/planningEffort.ts'
import type { PlanningGroupKind, PlanningQuery } from '#common/planning/planningQuery.ts'
import type { PlanningFigures, PlanningGroup } from '#common/planning/planningReport.ts'

/**
 * Zero stays in: only null means that there is no figure.
 */
const known = (numbers: (number | null)[]) => numbers.filter(number => number !== null)
const mean = (numbers: number[]) => (numbers.length ? planningSum(numbers) / numbers.length : null)

/** What tasks come to together. `by`: only the hours of this person. */
export function planningFigures(
  all: readonly EvaluatedRow[],
  { from, to }: Pick<PlanningQuery, 'from' | 'to'>,
  by?: string,
): PlanningFigures {
  const rows = all.filter(({ row }) => !row.isGone)
  const open = rows.filter(({ row }) => !row.completed)
  const estimated = open.filter(({ row }) => row.estimate !== null)
  const reported = open.filter(({ row }) => row.progress !== null)
  // An empty `by` is still a person to look for, the one without an email, so the check is for
  // undefined and not for falsy.
  const secondsOf = ({ logs, seconds }: EvaluatedRow) =>
    by === undefined ? seconds : logs.reduce((sum, log) => (log.email === by ? sum + log.seconds : sum), 0)
  // Taken from `all` and not from `rows`, or the hours on tasks that are gone would be lost.
  const seconds = planningSum(all.map(secondsOf))
  // Points include finished tasks, estimates do not: an open task of 60 minutes and a finished one
  // of 30 give an estimate of 60. Progress leaves out tasks that report none, so 50 and null
  // average 50, not 25.
  return {
    tasks: rows.length,
    open: open.length,
    completed: rows.length - open.length,
    overdue: open.filter(({ flags }) => flags.includes('overdue')).length,
    points: planningSum(rows.map(({ row }) => row.points ?? 0)),
    estimate: planningSum(estimated.map(({ row }) => row.estimate!)),
    allocated: planningSum(estimated.map(({ row }) => allocatedMinutes(row, from, to) ?? 0)),
    estimated: estimated.length,
    seconds,
    spentSeconds: by === undefined ? planningSum(all.map(({ spentSeconds }) => spentSeconds ?? 0)) : seconds,
    progress: mean(reported.map(({ row }) => row.progress!)),
    expected: mean(known(reported.map(({ expected }) => expected))),
    delay: planningMedian(known(rows.map(({ delay }) => delay))),
    slip: planningMedian(known(rows.map(({ slip }) => slip))),
    errorMinutes: planningMedian(known(rows.map(({ errorMinutes }) => errorMinutes))),
  }
}

const keysOf: Record<PlanningGroupKind, (row: EvaluatedRow) => string | string[]> = {
  list: ({ row }) => row.list_id,
  space: ({ row }) => row.space_id,
  status: ({ row }) => row.status,
  priority: ({ row }) => row.priority || 'normal',
  type: ({ row }) => row.task_type,
  // Whoever works on a task has all of it, and whoever has worked on it still has their hours.
  person: ({ row, logs }) => {
    // Most have one person, and nobody else has worked on them.
    const [first = ''] = row.assignees
    // Without assignees `first` is empty, so a task that nobody has or has logged on goes under
    // the empty key.
    if (row.assignees.length < 2 && logs.every(({ email }) => !email || email === first)) return first
    // The set keeps an assignee who has also logged time from getting the task twice.
    return [...new Set([...row.assignees, ...logs.flatMap(({ email }) => email || [])])]
  },
}

/** The same for each list, each person and so on, those with the most work first. `people`: only these are asked for. */
export function groupPlanningRows(
  rows: readonly EvaluatedRow[],
  kind: PlanningGroupKind,
  query: PlanningQuery,
  people?: readonly string[],
): PlanningGroup[] {
  const measure = ({ seconds, allocated, open }: PlanningFigures) => {
    if (query.view === 'time') return seconds
    return query.view === 'workload' ? allocated : open
  }
  return [...groupBy(rows, keysOf[kind])]
    .filter(([key]) => kind !== 'person' || !people || people.includes(key))
    .map(([key, group]) => {
      if (kind !== 'person') return { key, ...planningFigures(group, query) }
      // Somebody who logged 3600 seconds on another's task gets those seconds here but no task, so
      // `own` is narrower than `group`. The two time figures must come last in the result to
      // replace those of `own`.
      const own = group.filter(({ row }) => (key ? row.assignees.includes(key) : !row.assignees.length))
      const { seconds, spentSeconds } = planningFigures(group, query, key)
      return { key, ...planningFigures(own, query), seconds, spentSeconds }
    })
    .toSorted((one, other) => measure(other) - measure(one) || other.tasks - one.tasks)
}
