import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SprintCommand } from '#common/sprints/functions.ts'
import type { ListCycle } from '#common/sprints/records.ts'
import { isDoneInSprint, validDate } from '#common/sprints/scrumRules.ts'
import { isTaskLeft } from '#common/tasks/taskStatusState.ts'
import { stale, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { alreadyClosed } from '#server/sprints/alreadyClosed.ts'
import { noteChanges } from '#server/tasks/shared/changeTask.ts'

const all = { limit: 100_000 }

/** Starts the next sprint of a list, or closes the current one, if that is still the one that the caller sees. */
export const sprintCommand = ({ list_id, action, expected_id, ...plan }: SprintCommand, c: Changing) =>
  c.asSystem.update('List', list_id, async ({ sprint_cycles: cycles = [] }) => {
    const current = cycles.at(-1)
    if ((current?.id ?? null) !== expected_id) throw stale()
    if (action === 'close') {
      if (!current || current.closed_at) throw await alreadyClosed(c, current?.closed_by)
      return { sprint_cycles: [...cycles.slice(0, -1), await closeCycle(c, list_id, current)] }
    }
    if (current && !current.closed_at) throw stale()
    const { goal = '', start = '', end = '' } = plan
    if (!goal || !validDate(start) || !validDate(end) || end < start)
      throw wrongInput('A sprint needs a goal, a first day, and a last day that is not before it.')
    const opened_at = new Date().toISOString()
    const next: ListCycle = { id: crypto.randomUUID(), goal, start, end, opened_at }
    const tasks = await readTasks(c, list_id)
    await keepBoundary(c, { list_id, cycle_id: next.id, boundary: 'open', at: opened_at }, tasks.filter(isTaskLeft))
    return { sprint_cycles: [...cycles, next] }
  })

/** Keeps what lies in the sprint of a list now, and ends it. Whoever calls this stores the list. */
export async function closeCycle(c: Changing, list_id: string, cycle: ListCycle): Promise<ListCycle> {
  const closed_at = new Date().toISOString()
  const boundary = { list_id, cycle_id: cycle.id, boundary: 'close', at: closed_at } as const
  const tasks = await readTasks(c, list_id)
  const isFinishedIn = ({ is_completed, completed_at, created_date }: Task) =>
    is_completed && (completed_at ?? created_date) >= cycle.opened_at
  await keepBoundary(
    c,
    boundary,
    tasks.filter(task => isTaskLeft(task) || isFinishedIn(task)),
  )
  return { ...cycle, closed_at, closed_by: c.caller.email }
}

type Task = RecordOf<'Task'>

/** The tasks of a list that are planned for its sprints. */
const readTasks = async (c: Changing, list_id: string) =>
  (await c.asSystem.list('Task', { query: { list_id }, projection: 'task_sprint', ...all })).filter(
    task => !task.sprint_backlog,
  )

const keepBoundary = (
  c: Changing,
  boundary: Pick<RecordOf<'SprintBoundary'>, 'list_id' | 'cycle_id' | 'boundary' | 'at'>,
  tasks: Task[],
) =>
  c.asSystem.create('SprintBoundary', {
    ...boundary,
    tasks: tasks.map(task => ({ id: task.id, completed: isDoneInSprint(task), points: task.story_points ?? null })),
  })

/** What lay in Deleted items when the sprint of its list began is not among what was noted: it comes into the sprint as it comes back. */
export async function planReturned(id: string[], c: Changing) {
  const found = await c.asSystem.list('Task', { query: { id, parent_task_id: null }, limit: id.length })
  const tasks = found.filter(({ list_id, sprint_backlog }) => list_id && !sprint_backlog)
  for (const [list_id, back] of groupBy(tasks, task => task.list_id!)) {
    const { sprint_cycles = [] } = await c.asSystem.get('List', list_id)
    const cycle = sprint_cycles.at(-1)
    if (!cycle || cycle.closed_at) continue
    const noted = await c.asSystem.list('SprintBoundary', { query: { cycle_id: cycle.id }, limit: 1 })
    const known = new Set(noted.flatMap(({ tasks }) => tasks.map(task => task.id)))
    for (const task of back)
      if (task.created_date < cycle.opened_at && !known.has(task.id))
        await noteChanges(c, task, 'task.updated', [{ field: 'sprint_backlog', from: true, to: false }])
  }
}
