import type { RecordOf } from '#common/core/records.ts'
import type { SprintCommand } from '#common/sprints/functions.ts'
import type { ListCycle } from '#common/sprints/records.ts'
import { isLeft, validDate } from '#common/sprints/scrumRules.ts'
import { stale, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { alreadyClosed } from '#server/sprints/alreadyClosed.ts'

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
    await keepBoundary(c, { list_id, cycle_id: next.id, boundary: 'open', at: opened_at }, tasks.filter(isLeft))
    return { sprint_cycles: [...cycles, next] }
  })

/** Keeps what lies in the sprint of a list now, and ends it. Whoever calls this stores the list. */
export async function closeCycle(c: Changing, list_id: string, cycle: ListCycle): Promise<ListCycle> {
  const closed_at = new Date().toISOString()
  const boundary = { list_id, cycle_id: cycle.id, boundary: 'close', at: closed_at } as const
  const tasks = await readTasks(c, list_id)
  const finished = await findFinished(c, cycle, tasks)
  await keepBoundary(
    c,
    boundary,
    tasks.filter(task => isLeft(task) || finished.has(task.id)),
  )
  return { ...cycle, closed_at, closed_by: c.caller.email }
}

type Task = RecordOf<'Task'>

/** The tasks of a list that are planned for its sprints. */
const readTasks = async (c: Changing, list_id: string) =>
  (await c.asSystem.list('Task', { query: { list_id }, projection: 'task_sprint', ...all })).filter(
    task => !task.sprint_backlog,
  )

/** Of the finished tasks, those that were finished during the sprint. */
async function findFinished(c: Changing, { id, opened_at }: ListCycle, tasks: Task[]) {
  const done = tasks.filter(task => task.is_completed && task.updated_date >= opened_at)
  const open = await c.asSystem.list('SprintBoundary', { query: { cycle_id: id, boundary: 'open' }, limit: 1 })
  const committed = new Set(open.flatMap(boundary => boundary.tasks.map(task => task.id)))
  const [known, others] = [
    done.filter(task => committed.has(task.id) || task.created_date >= opened_at),
    done.filter(task => !committed.has(task.id) && task.created_date < opened_at),
  ]
  const changes = others.length
    ? await c.asSystem.list('ActivityLog', {
        query: { task_id: others.map(task => task.id), field: ['status', 'list_id'] },
        ...all,
      })
    : []
  const finished = changes.filter(change => change.created_date >= opened_at && change.is_completed)
  return new Set([...known.map(task => task.id), ...finished.map(change => change.task_id)])
}

const keepBoundary = (
  c: Changing,
  boundary: Pick<RecordOf<'SprintBoundary'>, 'list_id' | 'cycle_id' | 'boundary' | 'at'>,
  tasks: Task[],
) =>
  c.asSystem.create('SprintBoundary', {
    ...boundary,
    tasks: tasks.map(({ id, is_completed, story_points }) => ({
      id,
      completed: !!is_completed,
      points: story_points ?? null,
    })),
  })
