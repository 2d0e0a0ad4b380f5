import { hasPermission } from '#common/access/permissions.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import { addDays } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import type { PlanningCycle } from '#common/planning/planningData.ts'
import { PLAN_FIELDS } from '#common/tasks/planFields.ts'
import type { Reading } from '#server/core/feature.ts'
import { type Lean, toLean, toRecords } from '#server/core/records/lean.ts'
import { completing } from '#server/planning/countReopened.ts'
import { type Deleted, readDeleted } from '#server/planning/queries.ts'

/** The sprints of lists, and those of spaces. */
export function cyclesOf(lists: readonly RecordOf<'List'>[], sprints: readonly RecordOf<'Sprint'>[]): PlanningCycle[] {
  const ofLists = lists.flatMap(({ id, name, space_id, sprint_cycles = [] }) =>
    sprint_cycles.map(({ closed_at = null, ...cycle }) => ({ ...cycle, closed_at, list: id, space: space_id, name })),
  )
  const ofSpaces = sprints.map(sprint => ({
    id: sprint.id,
    kind: 'scrum' as const,
    status: sprint.status,
    name: sprint.name,
    goal: sprint.goal || sprint.name,
    space: sprint.space_id,
    start: sprint.start_date,
    end: sprint.end_date,
    opened_at: sprint.started_at ?? instantIn(sprint.timezone || 'UTC', sprint.start_date, '00:00').toISOString(),
    // What becomes of its tasks when it ends is no part of it.
    closed_at: sprint.finished_at ? new Date(Date.parse(sprint.finished_at) - 1).toISOString() : null,
  }))
  return [...ofLists, ...ofSpaces]
}

export const TASK_FIELDS = ['id', 'created_date', 'updated_date', ...PLAN_FIELDS] as const

export const HOUR_FIELDS = ['task_id', 'user_email', 'start_at', 'duration_seconds'] as const

export const EVENT_FIELDS = [
  'created_date',
  'task_id',
  'task_revision',
  'field',
  'from',
  'to',
  'was_completed',
  'is_completed',
] as const

const eventsOfSprints = [...completing, 'sprint_id', 'sprint_backlog', 'story_points', 'parent_task_id']

/** Of more tasks, all that belongs to any task of the workspace is read sooner than that of each. */
const FEW = 1000

interface Asked {
  /** Which tasks, if not those of a sprint. */
  search?: SearchOf<'Task'>
  cycle: PlanningCycle | null
  /** Whether each hour counts by itself, and not only how many there are. */
  withHours: boolean
  /** From when on it matters what came into a sprint and left it. */
  sprintFrom: string | null
  /** What was kept when the sprint ended. */
  outcome?: {
    tasks: Lean<'Task', (typeof TASK_FIELDS)[number]>[]
    events: Lean<'ActivityLog', (typeof EVENT_FIELDS)[number]>
  }
}

/** Somebody's own reads, with all that there is beside them. */
export type Reads = Pick<Reading, 'lean' | 'asSystem' | 'queries'> & { caller: { workspace: string } }

/** All that a plan is made of, as far as the caller may open the tasks, and on its way to where that happens. */
export async function readPlanningData(c: Reading, { search, cycle, withHours, sprintFrom, outcome }: Asked) {
  const { tasks, boundaries, deletions } = cycle
    ? outcome
      ? { tasks: outcome.tasks, boundaries: await readBoundaries(c, cycle), deletions: null }
      : await readSprintTasks(c, cycle)
    : { tasks: [await c.lean('Task', TASK_FIELDS, search)], boundaries: [], deletions: null }
  const isFew = tasks.reduce((sum, { count }) => sum + count, 0) <= FEW
  const ids = isFew ? tasks.flatMap(part => toRecords(part).map(({ id }) => id)) : undefined
  const isWhole = hasPermission(c.caller.permissions, 'view_team_timesheets')
  const user_email = isWhole ? undefined : normalizeEmail(c.caller.email)
  const [hours, events] = await Promise.all([
    withHours ? c.asSystem.lean('TimeEntry', HOUR_FIELDS, { query: { task_id: ids, user_email } }) : null,
    outcome ? outcome.events : readEvents(c, ids, sprintFrom),
  ])
  return { tasks, boundaries, hours, events, deletions, isWhole }
}

/** All that was read as text. */
export const rowsOf = ({ tasks, hours, events, deletions }: Awaited<ReturnType<typeof readPlanningData>>) =>
  [...tasks, hours, events, deletions].filter(rows => rows !== null)

/**
 * What has happened to tasks. To know when they were open, nothing but those that were opened again needs a look at their
 * history: the others hold when they were made and done.
 */
export async function readEvents(c: Reads, tasks: string[] | undefined, sprintFrom: string | null) {
  const read = (search: SearchOf<'ActivityLog'>) => c.asSystem.lean('ActivityLog', EVENT_FIELDS, search)
  if (sprintFrom) {
    // What was before the sprint began needs no look.
    const since = { field: 'created_date' as const, texts: [addDays(sprintFrom.slice(0, 10), -1), ''], isRange: true }
    return read({ query: { task_id: tasks, field: eventsOfSprints }, where: [since] })
  }
  const reopening = { field: completing, was_completed: true, is_completed: false }
  const reopened = await c.asSystem.group('ActivityLog', { query: { ...reopening, task_id: tasks }, by: ['task_id'] })
  if (!reopened.length) return null
  const ids = reopened.map(({ by: [id] }) => id)
  return read({ query: { task_id: ids.length > FEW ? undefined : ids, field: completing } })
}

/**
 * All tasks that have been in a sprint, wherever they are by now, as far as the caller may open them, and what was noted when
 * it began and ended.
 */
export async function readSprintTasks(c: Reads, cycle: PlanningCycle) {
  const { id, kind, list } = cycle
  const [field, value] = kind === 'scrum' ? (['sprint_id', id] as const) : (['list_id', list!] as const)
  const [now, left, boundaries] = await Promise.all([
    c.lean('Task', TASK_FIELDS, { query: { [field]: value } } as SearchOf<'Task'>),
    c.asSystem.group('ActivityLog', { query: { field, from: value } as object, by: ['task_id'] }),
    readBoundaries(c, cycle),
  ])
  const noted = boundaries.flatMap(({ tasks }) => tasks.map(task => task.id))
  // Some of them are back, or have never left.
  const gone = [...new Set([...left.map(({ by: [task] }) => task), ...noted])]
  const others = gone.length ? [await c.lean('Task', TASK_FIELDS, { query: { id: gone } })] : []
  const deleted = toDeletedTasks(
    await readDeleted(c.queries, c.caller.workspace, cycle.opened_at, { field, value, noted }),
  )
  return { tasks: [now, ...others, deleted.tasks], boundaries, deletions: deleted.events }
}

/** What was deleted while a sprint ran leaves it like all else, but without its title. */
function toDeletedTasks(rows: readonly Deleted[]) {
  const [tasks, events] = (['Task', 'ActivityLog'] as const).map(kind =>
    rows.flatMap(({ doc, id, created, updated, ...row }) =>
      row.kind === kind ? { ...doc, id, created_date: created, updated_date: updated, title: '' } : [],
    ),
  )
  const ends = rows.flatMap(({ kind, id, deleted }) => {
    const end = { task_id: id, task_revision: `${id} deleted`, field: 'exists', from: true, to: false }
    return kind === 'Task' ? { ...end, created_date: deleted } : []
  })
  return {
    tasks: toLean('Task', TASK_FIELDS, tasks!),
    events: toLean('ActivityLog', EVENT_FIELDS, [...events!, ...ends]),
  }
}

const readBoundaries = ({ asSystem }: Reads, { id, kind, list }: PlanningCycle) =>
  kind === 'scrum' ? [] : asSystem.list('SprintBoundary', { query: { list_id: list, cycle_id: id } })
