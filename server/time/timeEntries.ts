import type { InputOf } from '#common/core/functions.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { Draft, RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/time/functions.ts'
import { forbidden, notFound } from '#server/core/errors.ts'
import type { Changing, Follower } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { invalidTimeRange, timeNotOver, timeTooLong } from '#server/time/errors.ts'
import { sumTasks } from '#server/time/queries.ts'
import { seesTeam } from '#server/time/timesheet.ts'

/** The task holds the sum of all time on it and when that ended, whoever may see the entries. It may be gone by now. */
async function tellTask(c: Changing, id: string) {
  const [found] = await c.asSystem.list('Task', { query: { id }, projection: 'task_load' })
  if (!found) return
  // Two people may log their time at once: whoever counts while they hold the task sees both.
  await c.asSystem.update('Task', id, async () => {
    const entries = await c.asSystem.list('TimeEntry', {
      query: { task_id: id },
      projection: 'hours',
      limit: 1_000_000,
    })
    return {
      logged_seconds: entries.reduce((sum, { duration_seconds }) => sum + duration_seconds, 0),
      last_logged_at: entries.reduce<string | null>(
        (last, { end_at }) => (end_at > (last ?? '') ? end_at : last),
        null,
      ),
    }
  })
}

export const placeOf = ({ list_id, space_id, personal_list }: RecordOf<'Task'>) => ({
  list_id,
  space_id,
  is_personal: !!personal_list,
})

/** The time on a task moves along with it. */
export const followTasks: Follower<'Task'> = async (changes, c) => {
  for (const [workspaceId, moved] of groupBy(
    changes.filter(({ changed }) => changed.list_id ?? changed.personal_list),
    each => each.workspaceId,
  )) {
    const records = c.systemIn(workspaceId)
    const ids = moved.map(({ id }) => id)
    const entries = await records.list('TimeEntry', { query: { task_id: ids }, limit: 1_000_000 })
    if (!entries.length) continue
    const tasks = await records.list('Task', { query: { id: ids }, limit: ids.length })
    const places = new Map(tasks.map(task => [task.id, placeOf(task)]))
    for (const { id, task_id } of entries) await records.update('TimeEntry', id, places.get(task_id) ?? {})
  }
}

/** Timers go on while their task lies in Deleted items, and people take back time on it. */
export async function countReturned(id: string[], c: Changing) {
  const tasks = await c.asSystem.lean('Task', ['id', 'logged_seconds'], { query: { id }, limit: id.length })
  const sums = new Map((await sumTasks(c.queries, c.caller.workspace, id)).map(({ task, seconds }) => [task, seconds]))
  for (const { id, logged_seconds } of toRecords(tasks))
    if ((logged_seconds ?? 0) !== (sums.get(id) ?? 0)) await tellTask(c, id)
}

/** Stores time of the caller's, if it names nobody else. How long it was is counted here. */
export async function storeTimeEntry(
  c: Changing,
  {
    user_email = c.caller.email,
    ...entry
  }: Omit<Draft<'TimeEntry'>, 'id' | 'user_email' | 'duration_seconds'> & { user_email?: string },
) {
  const duration_seconds = Math.floor((Date.parse(entry.end_at) - Date.parse(entry.start_at)) / 1000)
  const [task] = await c.asSystem.list('Task', { query: { id: entry.task_id } })
  const stored = await c.asSystem.create('TimeEntry', {
    ...entry,
    ...(task && placeOf(task)),
    user_email,
    duration_seconds,
  })
  await tellTask(c, entry.task_id)
  return stored
}

/** Nobody works longer at a stretch: whoever says so has written hours for minutes. */
const LONGEST_MS = 24 * 3_600_000

/** A clock that is a little ahead is no mistake. */
const LEEWAY_MS = 5 * 60_000

export async function addTimeEntry(entry: InputOf<typeof functions.addTimeEntry>, c: Changing) {
  const { user_email = c.caller.email } = entry
  if (user_email !== c.caller.email) {
    if (!seesTeam(c)) throw forbidden()
    const [colleague] = await c.asSystem.list('WorkspaceMembership', {
      query: { user_email, status: 'active' },
      limit: 1,
    })
    if (!colleague) throw notFound()
  }
  const end = Date.parse(entry.end_at)
  if (end <= Date.parse(entry.start_at)) throw invalidTimeRange()
  if (end - Date.parse(entry.start_at) > LONGEST_MS) throw timeTooLong()
  if (end > Date.now() + LEEWAY_MS) throw timeNotOver()
  return storeTimeEntry(c, { ...entry, source: 'manual' })
}

export async function removeTimeEntry({ entry_id }: InputOf<typeof functions.removeTimeEntry>, c: Changing) {
  const [entry] = await c.asSystem.list('TimeEntry', { query: { id: entry_id } })
  if (!entry || ![entry.user_email, entry.created_by].includes(c.caller.email)) return { removed: false }
  await c.asSystem.remove('TimeEntry', entry_id)
  await tellTask(c, entry.task_id)
  return { removed: true }
}
