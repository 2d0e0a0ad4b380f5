import type { EvaluatedRow } from '#common/planning/describePlanningRow.ts'
import { planningMedian, planningSum } from '#common/planning/planningDays.ts'
import { allocatedMinutes } from '#common/planning/planningEffort.ts'
import type { PlanningGroupKind, PlanningQuery } from '#common/planning/planningQuery.ts'
import type { PlanningFigures, PlanningGroup } from '#common/planning/planningReport.ts'

const known = (numbers: (number | null)[]) => numbers.filter(number => number !== null)
const mean = (numbers: number[]) => (numbers.length ? planningSum(numbers) / numbers.length : null)

/** What tasks come to together. `by`: only the hours of this person. */
export function planningFigures(
  rows: readonly EvaluatedRow[],
  { from, to }: Pick<PlanningQuery, 'from' | 'to'>,
  by?: string,
): PlanningFigures {
  const open = rows.filter(({ completed }) => !completed)
  const estimated = open.filter(({ estimate }) => estimate !== null)
  const reported = open.filter(({ progress }) => progress !== null)
  const secondsOf = ({ logs, seconds }: EvaluatedRow) =>
    by === undefined ? seconds : planningSum(logs.flatMap(log => (log.email === by ? log.seconds : [])))
  const seconds = planningSum(rows.map(secondsOf))
  return {
    tasks: rows.length,
    open: open.length,
    completed: rows.length - open.length,
    overdue: open.filter(({ flags }) => flags.includes('overdue')).length,
    points: planningSum(rows.map(({ points }) => points ?? 0)),
    estimate: planningSum(estimated.map(({ estimate }) => estimate!)),
    allocated: planningSum(estimated.map(row => allocatedMinutes(row, from, to) ?? 0)),
    estimated: estimated.length,
    seconds,
    spentSeconds: by === undefined ? planningSum(rows.map(({ spentSeconds }) => spentSeconds ?? 0)) : seconds,
    progress: mean(reported.map(({ progress }) => progress!)),
    expected: mean(known(reported.map(({ expected }) => expected))),
    delay: planningMedian(known(rows.map(({ delay }) => delay))),
    slip: planningMedian(known(rows.map(({ slip }) => slip))),
    errorMinutes: planningMedian(known(rows.map(({ errorMinutes }) => errorMinutes))),
  }
}

const keysOf: Record<PlanningGroupKind, (row: EvaluatedRow) => string[]> = {
  list: ({ list_id }) => [list_id],
  space: ({ space_id }) => [space_id],
  status: ({ status }) => [status],
  priority: ({ priority }) => [priority || 'normal'],
  type: ({ task_type }) => [task_type],
  // Whoever works on a task has all of it, and whoever has worked on it still has their hours.
  person: ({ assignees, logs }) => {
    const people = new Set([...assignees, ...logs.map(({ email }) => email)])
    return people.size ? [...people] : ['']
  },
}

/** The same for each list, each person and so on, those with the most work first. `people`: only these are asked for. */
export function groupPlanningRows(
  rows: readonly EvaluatedRow[],
  kind: PlanningGroupKind,
  query: PlanningQuery,
  people?: readonly string[],
): PlanningGroup[] {
  const groups = new Map<string, EvaluatedRow[]>()
  for (const row of rows)
    for (const key of keysOf[kind](row)) {
      if (kind === 'person' && people && !people.includes(key)) continue
      const group = groups.get(key)
      if (group) group.push(row)
      else groups.set(key, [row])
    }
  const measure = ({ seconds, allocated, open }: PlanningFigures) => {
    if (query.view === 'time') return seconds
    return query.view === 'workload' ? allocated : open
  }
  return [...groups]
    .map(([key, group]) => {
      if (kind !== 'person') return { key, ...planningFigures(group, query) }
      const own = group.filter(({ assignees }) => (key ? assignees.includes(key) : !assignees.length))
      const { seconds, spentSeconds } = planningFigures(group, query, key)
      return { key, ...planningFigures(own, query), seconds, spentSeconds }
    })
    .toSorted((one, other) => measure(other) - measure(one) || other.tasks - one.tasks)
}
