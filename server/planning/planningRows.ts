import type { Day } from '#common/core/days.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { PlanningBoundary, PlanningEvent, PlanningRow } from '#common/planning/planningData.ts'
import { estimateMinutes } from '#common/planning/planningEffort.ts'
import { isDoneInSprint } from '#common/sprints/scrumRules.ts'
import type { LostTime } from '#server/planning/queries.ts'
import type { EVENT_FIELDS, HOUR_FIELDS, TASK_FIELDS } from '#server/planning/readPlanningData.ts'

type Task = Pick<RecordOf<'Task'>, (typeof TASK_FIELDS)[number]>
type Event = Pick<RecordOf<'ActivityLog'>, (typeof EVENT_FIELDS)[number]>
type Hours = Pick<RecordOf<'TimeEntry'>, (typeof HOUR_FIELDS)[number]>

interface Sources {
  dayOf: (instant: string) => Day
  /** What people have logged, or null if it does not matter who has and when. */
  hours: readonly Hours[] | null
  events: readonly Event[]
  /** What was noted when a list's sprint began and ended. */
  boundaries: readonly RecordOf<'SprintBoundary'>[]
}

/** Most tasks have no hours, no changes and no sprint: they share this. */
const none: never[] = []

/** Tasks as planning looks at them. */
export function toPlanningRows(tasks: readonly Task[], { dayOf, hours, events, boundaries }: Sources) {
  const noted = boundaries.flatMap(({ boundary, tasks, list_id: list, cycle_id: cycle }) =>
    tasks.map((task): PlanningBoundary & { id: string } => ({ ...task, boundary, list, cycle })),
  )
  const boundariesOf = groupBy(noted, ({ id }) => id)
  const hoursOf = groupBy(hours ?? [], ({ task_id }) => task_id)
  const eventsOf = groupBy(events, ({ task_id }) => task_id)
  const logsOf = (task: Task) =>
    hoursOf.get(task.id)?.map(({ user_email, start_at, duration_seconds }) => ({
      email: user_email,
      day: dayOf(start_at),
      seconds: duration_seconds,
    })) ?? none
  return tasks.map(task =>
    toRow(task, {
      dayOf,
      logs: hours ? logsOf(task) : allHours(task, dayOf),
      history: eventsOf.get(task.id)?.toSorted((one, other) => (one.created_date < other.created_date ? -1 : 1)),
      boundaries: boundariesOf.get(task.id) ?? none,
    }),
  )
}

const changesCompletion = ({ was_completed, is_completed }: Event) =>
  typeof was_completed === 'boolean' && typeof is_completed === 'boolean' && was_completed !== is_completed

/** All hours of a task as one: nobody asks whose they are. */
const allHours = ({ logged_seconds: seconds, last_logged_at }: Task, dayOf: Sources['dayOf']) =>
  seconds && last_logged_at ? [{ email: '', day: dayOf(last_logged_at), seconds }] : none

interface Known {
  dayOf: (instant: string) => Day
  logs: PlanningRow['logs']
  /** The oldest first. */
  history?: Event[]
  boundaries: PlanningBoundary[]
}

const counted = new Set(['list_id', 'sprint_id', 'sprint_backlog', 'story_points', 'parent_task_id', 'exists'])

/** The changes that reports count with, and the days on which somebody finished the task. */
function readHistory(history: readonly Event[], dayOf: Known['dayOf']) {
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
  return { events, completions }
}

/** When a task that was finished was called off all the same, by its status. Empty if that was never so. */
const findCallingOff = (history: readonly Event[] = []) =>
  history.findLast(
    ({ field, from, was_completed }) =>
      field === 'status' &&
      was_completed &&
      isDoneInSprint({ status: String(from), is_completed: true, is_closed: true }),
  )?.created_date ?? ''

function toRow(task: Task, { dayOf, logs, history, boundaries }: Known): PlanningRow {
  const { events, completions } = history ? readHistory(history, dayOf) : { events: none, completions: none }
  const completed = !!task.is_completed
  const created_day = dayOf(task.created_date)
  // What was done when somebody wrote it down was never finished by itself.
  const completion_days =
    completed && !completions.length ? [task.completed_at ? dayOf(task.completed_at) : created_day] : completions
  const estimate = estimateMinutes(task)
  const due_date = (task.due_date ?? '').slice(0, 10)
  const logged = logs.reduce((sum, { seconds }) => sum + seconds, 0)
  const unlogged = Math.max(0, (task.logged_seconds ?? 0) - logged) + (task.tracked_time_minutes ?? 0) * 60
  return {
    id: task.id,
    ...(events.some(({ field }) => field === 'exists') && { isGone: true as const }),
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
    ...(completed && !isDoneInSprint(task) && { called_off_at: findCallingOff(history) }),
    completed_day: completed ? completion_days.at(-1)! : '',
    completion_days,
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

/** Tasks that are gone, for the time that people have worked on them. */
export const toLostRows = (lost: readonly LostTime[], dayOf: Sources['dayOf']): PlanningRow[] =>
  [...groupBy(lost, ({ task_id }) => task_id)].map(([id, entries]) => {
    const { list_id, space_id } = entries[0]!
    const [created_date, updated_date] = [entries[0]!.start_at, entries.at(-1)!.start_at]
    const task = { id, title: '', list_id, space_id, created_date, updated_date, is_completed: true } as Task
    const logs = entries.map(({ user_email, start_at, duration_seconds }) => ({
      email: user_email,
      day: dayOf(start_at),
      seconds: duration_seconds,
    }))
    const row = toRow(task, { dayOf, logs, boundaries: none })
    return { ...row, isGone: true, created_day: '', completed_day: '', completion_days: none }
  })
