import type { PlanningCycle } from '#common/planning/planningData.ts'
import { planningSum } from '#common/planning/planningDays.ts'
import { type ScopeEntry, sprintScopeChange } from '#common/planning/sprintScopeChange.ts'
import type { Changing, Follower, Reading } from '#server/core/feature.ts'
import { toLean, toRecords } from '#server/core/records/lean.ts'
import { dayIn } from '#server/planning/dayIn.ts'
import { toPlanningRows } from '#server/planning/planningRows.ts'
import { cyclesOf, EVENT_FIELDS, readEvents, readSprintTasks, TASK_FIELDS } from '#server/planning/readPlanningData.ts'

type Writer = Changing['asSystem']

const sizeOf = (entries: readonly ScopeEntry[]) => ({
  tasks: entries.length,
  points: planningSum(entries.map(({ points }) => points ?? 0)),
})

/** Keeps the tasks that had a part in a sprint as they are when it ends, and answers how much that was. */
async function keepOutcome({ queries, caller }: Changing, records: Writer, cycle: PlanningCycle) {
  const reads = { lean: records.lean, asSystem: records, queries, caller }
  const { tasks: parts, boundaries, deletions } = await readSprintTasks(reads, cycle)
  const tasks = [...new Map(parts.flatMap(part => toRecords(part)).map(task => [task.id, task])).values()]
  const ids = tasks.map(({ id }) => id)
  const read = ids.length ? await readEvents(reads, ids, cycle.opened_at) : null
  const events = [read, deletions].flatMap(part => (part ? toRecords(part) : []))
  const rows = toPlanningRows(tasks, { dayOf: dayIn('UTC'), hours: null, events, boundaries })
  const window = { cycle, list: cycle.list ?? null, from: cycle.opened_at, to: cycle.closed_at! }
  const change = sprintScopeChange(rows, window)
  const involved = new Set(Object.values(change).flatMap((entries: ScopeEntry[]) => entries.map(({ id }) => id)))
  await records.create('SprintOutcome', {
    cycle_id: cycle.id,
    space_id: cycle.space,
    list_id: cycle.list,
    tasks: tasks.filter(({ id }) => involved.has(id)).map(task => ({ ...task, title: undefined })),
    events: events.filter(({ task_id }) => involved.has(task_id)),
  })
  const { committed, completed, remaining } = change
  return { committed: sizeOf(committed), completed: sizeOf(completed), remaining: sizeOf(remaining) }
}

export const keepOfSpaces: Follower<'Sprint'> = async (changes, c) => {
  for (const { id, workspaceId, changed } of changes) {
    if (!changed.finished_at?.to) continue
    const records = c.systemIn(workspaceId)
    const sprints = await records.list('Sprint', { query: { id }, limit: 1 })
    const [cycle] = cyclesOf(
      [],
      sprints.filter(({ started_at }) => started_at),
    )
    if (cycle) await records.update('Sprint', id, { result: await keepOutcome(c, records, cycle) })
  }
}

export const keepOfLists: Follower<'List'> = async (changes, c) => {
  for (const { id, workspaceId, changed } of changes) {
    if (!changed.sprint_cycles) continue
    const records = c.systemIn(workspaceId)
    const cycle = cyclesOf(await records.list('List', { query: { id }, limit: 1 }), []).at(-1)
    if (!cycle?.closed_at) continue
    const kept = await records.list('SprintOutcome', { query: { cycle_id: cycle.id }, limit: 1, projection: 'ids' })
    if (!kept.length) await keepOutcome(c, records, cycle)
  }
}

/**
 * The tasks of a sprint as they stood when it ended. Those that have left for where the reader may not look, or are gone, count on
 * without a title. Nothing for one that ended before this was kept.
 */
export async function readOutcome(c: Reading, { id: cycle_id, closed_at }: PlanningCycle) {
  if (!closed_at) return
  const [kept] = await c.asSystem.list('SprintOutcome', { query: { cycle_id }, limit: 1 })
  if (!kept) return
  const search = { query: { id: kept.tasks.map(({ id }) => id) } }
  const lists = [...new Set(kept.tasks.flatMap(({ list_id }) => (typeof list_id === 'string' ? list_id : [])))]
  const byId = { query: { id: lists }, limit: lists.length }
  const [open, all, own] = await Promise.all([
    c.lean('Task', ['id', 'title', 'task_number', 'task_code'], search),
    c.asSystem.list('List', byId),
    c.list('List', byId),
  ])
  const named = new Map(toRecords(open).map(task => [task.id, task]))
  const closed = new Set<unknown>(all.map(({ id }) => id))
  for (const { id } of own) closed.delete(id)
  const tasks = kept.tasks
    .filter(({ id, list_id }) => named.has(id) || !closed.has(list_id))
    .map(task => ({ ...task, title: '', task_number: null, task_code: null, ...named.get(task.id) }))
  return { tasks: [toLean('Task', TASK_FIELDS, tasks)], events: toLean('ActivityLog', EVENT_FIELDS, kept.events) }
}
