import { addDays, type Day } from '#common/core/days.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import type { PlanningBoundary, PlanningCycle, PlanningEvent, PlanningRow } from '#common/planning/planningData.ts'
import { estimateMinutes } from '#common/planning/planningEffort.ts'
import type { Reading } from '#server/core/feature.ts'
import { ALL, fewIds, readHours } from '#server/planning/reportScopes.ts'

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

const eventsOfSprints = ['status', 'list_id', 'sprint_id', 'sprint_backlog', 'story_points', 'parent_task_id']

/**
 * What has happened to tasks, the oldest first. To know when they were open, nothing but those that were opened again needs
 * a look at their history: the others hold when they were made and done.
 */
async function readEvents(c: Reading, tasks: readonly Task[], sprintFrom: string | null) {
  const options = { projection: 'events', limit: ALL } as const
  let ids: string[] | undefined
  if (sprintFrom) ids = fewIds(tasks)
  else {
    const query = { field: ['status', 'list_id'], was_completed: true, is_completed: false }
    const reopened = await c.asSystem.list('ActivityLog', { query, ...options })
    const wanted = new Set(tasks.map(({ id }) => id))
    ids = [...new Set(reopened.map(({ task_id }) => task_id))].filter(id => wanted.has(id))
  }
  // What was before the sprint began needs no look. The database may be in another time zone.
  const first = sprintFrom ? addDays(sprintFrom.slice(0, 10), -1) : ''
  const since = { field: 'created_date' as const, texts: [first, '9'], isRange: true }
  const field = sprintFrom ? eventsOfSprints : ['status', 'list_id']
  const search = { query: { task_id: ids, field }, where: sprintFrom ? [since] : [], ...options }
  const events = ids?.length === 0 ? [] : await c.asSystem.list('ActivityLog', search)
  return groupBy(events.reverse(), ({ task_id }) => task_id)
}

interface Reader {
  dayOf: (instant: string) => Day
  /** Whether each hour counts by itself, and not only how many there are. */
  withHours: boolean
  /** From when on it matters what came into a sprint and left it. */
  sprintFrom: string | null
  /** What was noted when a list's sprint began and ended. */
  boundaries: readonly RecordOf<'SprintBoundary'>[]
}

/** The tasks of a report, as planning looks at them. */
export async function readPlanningRows(
  c: Reading,
  tasks: readonly Task[],
  { dayOf, withHours, sprintFrom, boundaries }: Reader,
) {
  const [{ hours, isWhole }, eventsOf] = await Promise.all([
    readHours(c, withHours ? tasks : []),
    readEvents(c, tasks, sprintFrom),
  ])
  const noted = boundaries.flatMap(({ boundary, tasks, list_id: list, cycle_id: cycle }) =>
    tasks.map((task): PlanningBoundary & { id: string } => ({ ...task, boundary, list, cycle })),
  )
  const boundariesOf = groupBy(noted, ({ id }) => id)
  const hoursOf = groupBy(hours, ({ task_id }) => task_id)
  const logsOf = (task: Task) =>
    (hoursOf.get(task.id) ?? []).map(({ user_email, start_at, duration_seconds }) => ({
      email: user_email,
      day: dayOf(start_at),
      seconds: duration_seconds,
    }))
  const rows = tasks.map(task =>
    toRow(task, {
      dayOf,
      logs: withHours ? logsOf(task) : allHours(task, dayOf),
      history: eventsOf.get(task.id) ?? [],
      boundaries: boundariesOf.get(task.id) ?? [],
    }),
  )
  return { rows, isWhole }
}

/** All hours of a task as one: nobody asks whose they are. */
const allHours = ({ logged_seconds: seconds, last_logged_at }: Task, dayOf: Reader['dayOf']) =>
  seconds && last_logged_at ? [{ email: '', day: dayOf(last_logged_at), seconds }] : []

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
  // What one edit has changed has happened at once.
  const moments = new Map<string, string>()
  for (const event of history) {
    const { field, from, to, task_revision, created_date } = event
    const at = moments.get(task_revision) ?? created_date
    moments.set(task_revision, at)
    const day = () => dayOf(at)
    if (changesCompletion(event)) {
      events.push({ at, day: day(), field: 'status', from: event.was_completed, to: event.is_completed })
      if (event.is_completed) completions.push(day())
    }
    if (counted.has(field)) events.push({ at, day: day(), field: field as PlanningEvent['field'], from, to })
  }
  const completed = !!task.is_completed
  const created_day = dayOf(task.created_date)
  // What was done when somebody wrote it down was never finished by itself.
  if (completed && !completions.length) completions.push(task.completed_at ? dayOf(task.completed_at) : created_day)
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
    original_due: task.original_due_date?.slice(0, 10) ?? due_date,
    created: task.created_date,
    created_day,
    completed,
    completed_day: completed ? completions.at(-1)! : '',
    completion_days: completions,
    activity_day: dayOf(task.updated_date),
    updated_date: task.updated_date,
    estimate,
    original_estimate: task.original_estimate_minutes ?? estimate,
    points: task.story_points ?? null,
    progress: task.progress_percent ?? null,
    blocked: !!task.blocker_count,
    backlog: !!task.sprint_backlog,
    sprint_id: task.sprint_id ?? '',
    boundaries,
    events,
  }
}

/**
 * All tasks that have been in a sprint, wherever they are by now, as far as the caller may open them, and what was noted when
 * it began and ended.
 */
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
  const back = gone.length ? await c.list('Task', { query: { id: gone }, projection, limit: gone.length }) : []
  return { tasks: [...now, ...back], boundaries }
}
