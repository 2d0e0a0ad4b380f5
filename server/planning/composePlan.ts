import type { CalendarSystem } from '#common/calendar/calendarPeriods.ts'
import type { EvaluatedRow } from '#common/planning/describePlanningRow.ts'
import { evaluatePlanningRows } from '#common/planning/evaluatePlanningRows.ts'
import { toPlannedTask } from '#common/planning/plannedTask.ts'
import type { PlanningData } from '#common/planning/planningData.ts'
import type { PlanningQuery, PlanningView } from '#common/planning/planningQuery.ts'
import type { PlanningReport } from '#common/planning/planningReport.ts'
import { type ScopeWindow, sprintScopeChange } from '#common/planning/sprintScopeChange.ts'
import { createTypeNamer } from '#common/tasks/types/taskTypes.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { dayIn } from '#server/planning/dayIn.ts'
import { countBuckets } from '#server/planning/planningBuckets.ts'
import { groupPlanningRows, planningFigures } from '#server/planning/planningFigures.ts'
import { toLostRows, toPlanningRows } from '#server/planning/planningRows.ts'
import type { LostTime } from '#server/planning/queries.ts'
import type { readPlanningData } from '#server/planning/readPlanningData.ts'
import { sprintReport, type sprintWindow } from '#server/planning/sprintReport.ts'

const withBuckets = ['time', 'delivery', 'flow']

type Order = (one: EvaluatedRow, other: EvaluatedRow) => number

/** What is due first stands first, and what nobody has planned last. */
const byDate: Order = ({ row: one }, { row: other }) => {
  const [a, b] = [one.due_date || '~', other.due_date || '~']
  return a < b ? -1 : a > b ? 1 : 0
}

/** What is done stands below what is still to be done. */
const byUse: Order = (one, other) => Number(one.row.completed) - Number(other.row.completed) || byDate(one, other)

/** What has the most of something stands first. */
const byMost =
  (measure: (row: EvaluatedRow) => number | null): Order =>
  (one, other) =>
    (measure(other) ?? -Infinity) - (measure(one) ?? -Infinity) || byUse(one, other)

const orders: Partial<Record<PlanningView, Order>> = {
  time: byMost(({ seconds, descendantSeconds }) => seconds + descendantSeconds),
  accuracy: byMost(({ errorMinutes }) => errorMinutes && Math.abs(errorMinutes)),
  delivery: byMost(({ delay }) => delay),
  gantt: byDate,
}

/** Nothing but plain values: a worker gets them. */
export interface PlanSources {
  query: PlanningQuery
  timeZone: string
  calendar: CalendarSystem
  offset: number
  limit: number
  /** All but the rows. */
  data: Omit<PlanningData, 'rows' | 'full_time_scope'>
  /** Lists in which nobody works any more. What was left undone there is no plan. */
  putAway: string[]
  choices: Omit<PlanningReport['choices'], 'people' | 'types' | 'cycles'>
  /** Whose work it is, or nothing for everybody's. */
  people?: string[]
  /** Whether what people keep for themselves is in it. */
  withPersonal: boolean
  window: ReturnType<typeof sprintWindow> | null
  /** What was worked on tasks that are gone, as far as it belongs to the plan. */
  lost: LostTime[]
  read: Awaited<ReturnType<typeof readPlanningData>>
}

/** Those tasks that were work of a sprint, whatever else lies in its list. */
function findWorkOf(all: EvaluatedRow[], window: ScopeWindow) {
  const { committed, added } = sprintScopeChange(
    all.map(({ row }) => row),
    window,
  )
  const work = new Set([...committed, ...added].map(({ id }) => id))
  return all.filter(({ row }) => work.has(row.id))
}

/** Computes a plan from all of its tasks, which may take seconds. */
export function composePlan(sources: PlanSources): PlanningReport {
  const { query, timeZone, calendar, offset, limit, choices, withPersonal, window, read } = sources
  const tasks = new Map(read.tasks.flatMap(part => toRecords(part).map(task => [task.id, task])))
  const putAway = new Set(sources.putAway)
  // What is put away and was never finished is no plan any more, but it was in its sprint, and the time on it stays spent.
  const left = new Set(
    window
      ? []
      : [...tasks.values()].flatMap(({ id, is_completed, is_archived, list_id }) =>
          !is_completed && (is_archived || putAway.has(list_id ?? '')) ? id : [],
        ),
  )
  const isSpent = (task: { logged_seconds?: number; tracked_time_minutes?: number | null }) =>
    query.view === 'time' && !!(task.logged_seconds || task.tracked_time_minutes)
  const planned = [...tasks.values()].filter(
    task => (!task.personal_list || withPersonal) && (!left.has(task.id) || isSpent(task)),
  )
  const rows = toPlanningRows(planned, {
    dayOf: dayIn(timeZone),
    hours: read.hours && toRecords(read.hours),
    events: [read.events, read.deletions].flatMap(events => (events ? toRecords(events) : [])),
    boundaries: read.boundaries,
  })
  // Somebody may have a task in a list that is closed to them: for them it lies in none.
  const spaceOf = new Map(sources.data.lists.map(({ id, space }) => [id, space]))
  for (const row of rows) {
    if (left.has(row.id)) row.isGone = true
    row.space_id = spaceOf.get(row.list_id) ?? ''
    if (!spaceOf.has(row.list_id)) row.list_id = ''
  }
  rows.push(...toLostRows(sources.lost, dayIn(timeZone)))
  const typeOf = createTypeNamer()
  if (query.type) typeOf(query.type)
  for (const row of rows) row.task_type = typeOf(row.task_type)
  const data = { ...sources.data, rows, full_time_scope: read.isWhole }

  const found = evaluatePlanningRows(data, query)
  const kept = window?.cycle ? findWorkOf(found, window) : found
  const signals: Record<string, number> = {}
  for (const row of kept) for (const signal of row.signals) signals[signal] = (signals[signal] ?? 0) + 1
  const usualGroup = query.view === 'time' || query.view === 'workload' ? 'person' : 'list'
  const distinct = (values: Set<string>) => [...values].filter(Boolean).toSorted()
  const people = new Set<string>()
  for (const { assignees, logs } of rows) {
    for (const email of assignees) people.add(email)
    for (const { email } of logs) people.add(email)
  }
  return {
    today: data.today,
    query,
    choices: {
      ...choices,
      people: distinct(people),
      types: distinct(new Set(rows.map(({ task_type }) => task_type))),
      cycles: data.cycles.toSorted((one, other) => (one.opened_at < other.opened_at ? 1 : -1)),
    },
    full_time_scope: read.isWhole,
    figures: planningFigures(kept, query),
    signals,
    groups: groupPlanningRows(kept, query.group ?? usualGroup, query, sources.people),
    buckets: withBuckets.includes(query.view ?? '') ? countBuckets(kept, query, { today: data.today, calendar }) : [],
    ...(window && {
      sprint: sprintReport(
        kept.map(({ row }) => row),
        window,
      ),
    }),
    total: kept.length,
    rows: kept
      .toSorted(orders[query.view ?? 'health'] ?? byUse)
      .slice(offset, offset + limit)
      .map(toPlannedTask),
  }
}
