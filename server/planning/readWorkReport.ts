import { normalizeEmail } from '#common/access/principals.ts'
import { addDays, type Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { planningSum } from '#common/planning/planningDays.ts'
import { estimateMinutes } from '#common/planning/planningEffort.ts'
import type { WorkReport, WorkReportRequest, WorkReportStatus, WorkReportTask } from '#common/planning/workReport.ts'
import type { Reading } from '#server/core/feature.ts'
import { dayIn } from '#server/planning/dayIn.ts'
import { ALL, findScope, readHours, readReportScopes, type ScopeOfWork } from '#server/planning/reportScopes.ts'
import {
  countMembers,
  countProjects,
  countTasks,
  dueOf,
  isOverdue,
  isUrgent,
  spentOn,
} from '#server/planning/workReportFigures.ts'

type Task = RecordOf<'Task'>

const statusTests: Record<WorkReportStatus, (task: Task, today: Day) => boolean> = {
  all: () => true,
  completed: ({ is_completed }) => !!is_completed,
  open: ({ is_completed }) => !is_completed,
  on_time: (task, today) => !task.is_completed && !isOverdue(task, today),
  overdue: isOverdue,
  today: (task, today) => !task.is_completed && dueOf(task) === today,
  unscheduled: task => !task.is_completed && !dueOf(task),
  high_priority: task => !task.is_completed && isUrgent(task),
}

/** All tasks that the scope means, and which of them the caller may open. */
async function readTasks({ search, people, countsClosed }: ScopeOfWork, c: Reading) {
  const asked = { ...search, projection: 'task_plan', limit: ALL }
  const [own, all] = await Promise.all([c.list('Task', asked), countsClosed ? c.asSystem.list('Task', asked) : []])
  const open = new Set(own.map(({ id }) => id))
  // What people keep for themselves is in no report but their own.
  const isOwn = people?.length === 1 && people[0] === normalizeEmail(c.caller.email)
  const tasks = [...own, ...all.filter(({ id }) => !open.has(id))].filter(
    ({ personal_list, is_archived, is_completed }) => (!personal_list || isOwn) && (!is_archived || is_completed),
  )
  return { tasks, isOpen: ({ id }: Task) => open.has(id) }
}

export async function readWorkReport(request: WorkReportRequest, c: Reading): Promise<WorkReport> {
  const { relation, status, project, include_subtasks, due_day, timeZone, page_key, limit = 50 } = request
  const today = dayIn(timeZone)(new Date().toISOString())
  const scopes = await readReportScopes({}, c)
  const found = await findScope(request, relation, scopes, c)
  const { people, scope } = found
  const { tasks: all, isOpen } = await readTasks(found, c)
  const tasks = include_subtasks ? all : all.filter(({ parent_task_id }) => !parent_task_id)
  const { hours, isWhole } = await readHours(c, tasks)

  const search = request.search.trim().toLocaleLowerCase()
  const isFound = (task: Task) => `${task.title}\n${task.task_number}`.toLocaleLowerCase().includes(search)
  const placeOf = (task: Task) => [isOpen(task) ? 0 : 1, task.is_completed ? 1 : 0, dueOf(task) || '~'].join('')
  const listed = tasks
    .filter(
      task =>
        statusTests[status](task, today) &&
        (!project || task.list_id === project) &&
        (!due_day || (!task.is_completed && dueOf(task) === due_day)) &&
        // Whoever could search what is closed to them could guess its words.
        (!search || (isOpen(task) && isFound(task))),
    )
    .map(task => ({ task, place: placeOf(task) }))
    .toSorted((one, other) => (one.place < other.place ? -1 : one.place > other.place ? 1 : 0))
    .map(({ task }) => task)

  // Whatever changes in the report changes this: then its pages no longer fit together.
  const last = tasks.reduce((last, { record_revision }) => (record_revision > last ? record_revision : last), '')
  const key = `${tasks.length} ${last}`
  const pageOffset = page_key === key ? request.offset : 0
  const page = listed.slice(pageOffset, pageOffset + limit)

  const listNames = new Map(scopes.lists.map(({ id, name }) => [id, name]))
  const dueDays = tasks.filter(({ is_completed }) => !is_completed).map(dueOf)
  const maySeeHours = (email: string) => isWhole || email === normalizeEmail(c.caller.email)
  const secondsOf = (email: string) =>
    planningSum(hours.flatMap(({ user_email, duration_seconds }) => (user_email === email ? duration_seconds : [])))
  return {
    scope,
    tasks: page.filter(isOpen).map(toRow),
    restricted_tasks: page
      .filter(task => !isOpen(task))
      .map(({ list_id }) => ({ list_name: listNames.get(list_id ?? '') })),
    total: listed.length,
    page_key: key,
    pageOffset,
    summary: countTasks(tasks, today),
    // Everybody sees how much time a task has taken, but not whose it was.
    logged_seconds: people
      ? people.every(maySeeHours)
        ? planningSum(people.map(secondsOf))
        : null
      : planningSum(tasks.map(({ logged_seconds = 0 }) => logged_seconds)),
    chart_members: countMembers(tasks, { relation, today, people, hours, maySeeHours }),
    projects: countProjects(tasks, listNames, today),
    deadlines: Array.from({ length: 7 }, (_, at) => {
      const date = addDays(today, at)
      return { date, count: dueDays.filter(day => day === date).length }
    }),
  }
}

const toRow = (task: Task): WorkReportTask => ({
  id: task.id,
  title: task.title,
  task_number: task.task_number,
  task_code: task.task_code,
  status: task.status ?? '',
  priority: task.priority ?? '',
  is_completed: !!task.is_completed,
  list_id: task.list_id ?? '',
  space_id: task.space_id ?? '',
  assignee_emails: task.assignee_emails ?? [],
  due_date: dueOf(task),
  estimate: estimateMinutes(task),
  seconds: spentOn(task),
})
