import type { Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import type { PlanningBoundary, PlanningCycle, PlanningEvent, PlanningRow } from '#common/planning/planningData.ts'
import { estimateMinutes } from '#common/planning/planningEffort.ts'
import type { Reading } from '#server/core/feature.ts'
import { ALL, readHours } from '#server/planning/reportScopes.ts'

type Task = RecordOf<'Task'>
type Event = RecordOf<'ActivityLog'>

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

const changesCompletion = ({ was_completed, is_completed }: Event) =>
  was_completed !== undefined && is_completed !== undefined && was_completed !== is_completed

/** What has happened to tasks, the oldest first. */
async function readEvents(c: Reading, tasks: readonly Task[], fields: string[]) {
  if (!tasks.length) return new Map<string, Event[]>()
  const ids = tasks.length <= 1000 ? tasks.map(({ id }) => id) : undefined
  const query = { task_id: ids, field: fields }
  const events = await c.asSystem.list('ActivityLog', { query, projection: 'events', limit: ALL })
  const byTask = new Map<string, Event[]>()
  for (const event of events.reverse()) {
    const known = byTask.get(event.task_id)
    if (known) known.push(event)
    else byTask.set(event.task_id, [event])
  }
  return byTask
}

interface Reader {
  dayOf: (instant: string) => Day
  /** Whether it matters when they came into a sprint and left it, and which one that is. */
  isSprint: boolean
  cycle: PlanningCycle | null
}

/** The tasks of a report, as planning looks at them. */
export async function readPlanningRows(c: Reading, tasks: readonly Task[], { dayOf, isSprint, cycle }: Reader) {
  const [{ hours, isWhole }, eventsOf, boundariesOf] = await Promise.all([
    readHours(c, tasks),
    readEvents(c, tasks, [
      'status',
      'list_id',
      'due_date',
      'time_estimate_minutes',
      ...(isSprint ? ['sprint_id', 'sprint_backlog', 'story_points', 'parent_task_id'] : []),
    ]),
    readBoundaries(c, cycle),
  ])
  const logsOf = new Map<string, PlanningRow['logs']>()
  for (const { task_id, user_email: email, start_at, duration_seconds: seconds } of hours) {
    const log = { email, day: dayOf(start_at), seconds }
    const known = logsOf.get(task_id)
    if (known) known.push(log)
    else logsOf.set(task_id, [log])
  }
  const rows = tasks.map(task =>
    toRow(task, {
      dayOf,
      logs: logsOf.get(task.id) ?? [],
      history: eventsOf.get(task.id) ?? [],
      boundaries: boundariesOf.get(task.id) ?? [],
    }),
  )
  return { rows, isWhole }
}

async function readBoundaries(c: Reading, cycle: PlanningCycle | null) {
  const byTask = new Map<string, PlanningBoundary[]>()
  if (!cycle?.list) return byTask
  for (const { boundary, tasks } of await c.asSystem.list('SprintBoundary', {
    query: { list_id: cycle.list, cycle_id: cycle.id },
  }))
    for (const { id, completed, points } of tasks) {
      const noted = { list: cycle.list, cycle: cycle.id, boundary, completed, points }
      byTask.set(id, [...(byTask.get(id) ?? []), noted])
    }
  return byTask
}

interface Known {
  dayOf: (instant: string) => Day
  logs: PlanningRow['logs']
  history: Event[]
  boundaries: PlanningBoundary[]
}

const counted = new Set(['list_id', 'sprint_id', 'sprint_backlog', 'story_points', 'parent_task_id'])

function toRow(task: Task, { dayOf, logs, history, boundaries }: Known): PlanningRow {
  const events: PlanningEvent[] = []
  const completions: Day[] = []
  let firstDue: unknown
  let firstEstimate: unknown
  for (const event of history) {
    const { field, from, to, task_revision: at } = event
    if (field === 'due_date') firstDue ??= from
    else if (field === 'time_estimate_minutes') firstEstimate ??= from
    const day = () => dayOf(at)
    if (changesCompletion(event)) {
      events.push({ at, day: day(), field: 'status', from: event.was_completed, to: event.is_completed })
      if (event.is_completed) completions.push(day())
    }
    if (counted.has(field)) events.push({ at, day: day(), field: field as PlanningEvent['field'], from, to })
  }
  const completed = !!task.is_completed
  const created_day = dayOf(task.created_date)
  // What was done when somebody wrote it down has no event of its own.
  if (completed && !completions.length) completions.push(created_day)
  const estimate = estimateMinutes(task)
  const due_date = (task.due_date ?? '').slice(0, 10)
  const logged = logs.reduce((sum, { seconds }) => sum + seconds, 0)
  const unlogged = Math.max(0, (task.logged_seconds ?? 0) - logged) + (task.tracked_time_minutes ?? 0) * 60
  return {
    id: task.id,
    title: task.title,
    task_number: task.task_number,
    task_code: task.task_code,
    task_type: task.task_type ?? '',
    status: task.status ?? '',
    priority: task.priority ?? '',
    list_id: task.list_id ?? '',
    space_id: task.space_id ?? '',
    parent_task_id: task.parent_task_id ?? '',
    assignees: task.assignee_emails ?? [],
    logs,
    // Also hours of others which the reader may not see one by one.
    tracked_seconds: unlogged || null,
    start_date: (task.start_date ?? '').slice(0, 10),
    due_date,
    original_due: typeof firstDue === 'string' ? firstDue.slice(0, 10) : due_date,
    created: task.created_date,
    created_day,
    completed,
    completed_day: completed ? completions.at(-1)! : '',
    completion_days: completions,
    activity_day: dayOf(task.updated_date),
    updated_date: task.updated_date,
    estimate,
    original_estimate: typeof firstEstimate === 'number' ? firstEstimate : estimate,
    points: task.story_points ?? null,
    progress: task.progress_percent ?? null,
    blocked: !!task.blocker_count,
    backlog: !!task.sprint_backlog,
    sprint_id: task.sprint_id ?? '',
    boundaries,
    events,
  }
}

/** All tasks that have been in a sprint, wherever they are by now, as far as the caller may open them. */
export async function readSprintTasks(c: Reading, { id, kind, list }: PlanningCycle) {
  const [field, value] = kind === 'scrum' ? (['sprint_id', id] as const) : (['list_id', list!] as const)
  const projection = 'task_plan'
  const [now, left, boundaries] = await Promise.all([
    c.list('Task', { query: { [field]: value }, projection, limit: ALL } as SearchOf<'Task'>),
    c.asSystem.list('ActivityLog', { query: { field, from: value }, projection: 'events', limit: ALL }),
    kind === 'scrum' ? [] : c.asSystem.list('SprintBoundary', { query: { list_id: list, cycle_id: id } }),
  ])
  const here = new Set(now.map(task => task.id))
  const noted = boundaries.flatMap(({ tasks }) => tasks.map(task => task.id))
  const gone = [...new Set([...left.map(({ task_id }) => task_id), ...noted])].filter(task => !here.has(task))
  return gone.length
    ? [...now, ...(await c.list('Task', { query: { id: gone }, projection, limit: gone.length }))]
    : now
}
