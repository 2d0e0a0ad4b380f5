import type { Day } from '#common/core/days.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { EvaluatedRow } from '#common/planning/describePlanningRow.ts'
import { evaluatePlanningRows } from '#common/planning/evaluatePlanningRows.ts'
import type * as functions from '#common/planning/functions.ts'
import { toPlannedTask } from '#common/planning/plannedTask.ts'
import type { PlanningData } from '#common/planning/planningData.ts'
import type { PlanningQuery, PlanningView } from '#common/planning/planningQuery.ts'
import { planningQueryDefaults } from '#common/planning/planningQueryDefaults.ts'
import type { PlanningReport } from '#common/planning/planningReport.ts'
import { nameApart } from '#common/spaces/nameApart.ts'
import type { Reading } from '#server/core/feature.ts'
import { dayIn } from '#server/planning/dayIn.ts'
import { countBuckets } from '#server/planning/planningBuckets.ts'
import { groupPlanningRows, planningFigures } from '#server/planning/planningFigures.ts'
import { cyclesOf, readPlanningRows, readSprintTasks } from '#server/planning/readPlanningData.ts'
import { ALL, findScope, readReportScopes } from '#server/planning/reportScopes.ts'
import { sprintReport, sprintWindow } from '#server/planning/sprintReport.ts'

type Request = InputOf<typeof functions.getPlanningReport>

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

/** Whether it matters who has logged time and when. */
const asksForHours = ({ view, basis, group, from, to, person, team, exclusive_team }: PlanningQuery) =>
  view === 'time' || basis === 'logged' || group === 'person' || !!(from || to || person || team || exclusive_team)

/** Only tasks that the caller may open are planned with: a plan needs their titles. */
export async function readPlanningReport(request: Request, c: Reading): Promise<PlanningReport> {
  const { relation, include_subtasks, timeZone, offset = 0, limit = 50 } = request
  const dayOf = dayIn(timeZone)
  const today: Day = dayOf(new Date().toISOString())
  const readScope = async () => findScope(request, relation, await readReportScopes({}, c), c)
  const [scope, lists, folders, spaces, teams, sprints] = await Promise.all([
    request.kind === 'default' ? null : readScope(),
    c.list('List', { sort: 'name', limit: ALL }),
    c.list('Folder', { sort: 'name', limit: ALL }),
    c.list('Space', { sort: 'name', limit: ALL }),
    c.list('Team', { sort: 'name', limit: ALL }),
    c.list('Sprint', { limit: ALL }),
  ])
  const data: PlanningData = {
    today,
    lists: lists.map(({ id, name, space_id, folder_id }) => ({ id, name, space: space_id, folder: folder_id ?? '' })),
    teams: teams.map(({ id, member_emails }) => ({ id, members: member_emails })),
    cycles: cyclesOf(lists, sprints),
    rows: [],
    full_time_scope: true,
  }
  const query = planningQueryDefaults(data, { ...request.query, ...(!include_subtasks && { subtasks: false }) })
  const isSprint = query.view === 'sprint'
  const cycle = (isSprint && data.cycles.find(({ id }) => id === query.cycle)) || null
  const window = isSprint ? sprintWindow({ cycle, query, today, timeZone }) : null

  const isOwn = scope?.scope.kind === 'member' && scope.people?.includes(c.caller.email)
  const { tasks, boundaries } = cycle
    ? await readSprintTasks(c, cycle)
    : { tasks: await c.list('Task', { ...scope?.search, projection: 'task_plan', limit: ALL }), boundaries: [] }
  // What is put away and was never finished is no plan any more, but it was in its sprint.
  const planned = tasks.filter(
    ({ personal_list, is_archived, is_completed }) =>
      (!personal_list || isOwn) && (isSprint || !is_archived || is_completed),
  )
  const { rows, isWhole } = await readPlanningRows(c, planned, {
    dayOf,
    boundaries,
    sprintFrom: window?.from ?? null,
    withHours: asksForHours(query),
  })
  Object.assign(data, { rows, full_time_scope: isWhole })

  const kept = evaluatePlanningRows(data, query)
  const signals: Record<string, number> = {}
  for (const row of kept) for (const signal of row.signals) signals[signal] = (signals[signal] ?? 0) + 1
  const usualGroup = query.view === 'time' || query.view === 'workload' ? 'person' : 'list'
  const people = query.person && query.person !== '__none' ? [query.person] : scope?.people
  const distinct = (values: string[]) => [...new Set(values)].filter(Boolean).toSorted()
  const named = ({ id, name }: { id: string; name: string }) => ({ id, name })
  const folderNames = nameApart(folders, spaces)
  const listNames = nameApart(lists, [...spaces, ...folders])
  return {
    today,
    query,
    choices: {
      spaces: spaces.map(named),
      folders: folders.map(({ id, space_id }) => ({ id, name: folderNames.get(id)!, space_id })),
      lists: lists.map(({ id, space_id, folder_id }) => ({
        id,
        name: listNames.get(id)!,
        space_id,
        folder_id: folder_id ?? '',
      })),
      teams: teams.map(named),
      people: distinct(rows.flatMap(({ assignees, logs }) => [...assignees, ...logs.map(({ email }) => email)])),
      types: distinct(rows.map(({ task_type }) => task_type)),
      cycles: data.cycles.toSorted((one, other) => (one.opened_at < other.opened_at ? 1 : -1)),
    },
    full_time_scope: isWhole,
    figures: planningFigures(kept, query),
    signals,
    groups: groupPlanningRows(kept, query.group ?? usualGroup, query, people ?? undefined),
    buckets: withBuckets.includes(query.view ?? '') ? countBuckets(kept, query, today) : [],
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
