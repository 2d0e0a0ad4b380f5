import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { LegacyPreview, LegacySprintSource, reconcileLegacy as reconciling } from '#common/sprints/functions.ts'
import { hasLegacySprints, startsAfterDue, taskSprintDates } from '#common/sprints/scrumRules.ts'
import { isTaskLeft } from '#common/tasks/taskStatusState.ts'
import { stale, wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { closeCycle } from '#server/sprints/listCycles.ts'
import { changeTasks } from '#server/tasks/shared/changeTask.ts'

/** The lists of a space that still have sprints of their own. */
export async function legacySources({ space_id }: { space_id: string }, c: Reading): Promise<LegacySprintSource[]> {
  const lists = await c.list('List', { query: { space_id }, sort: 'name', limit: 10_000 })
  return lists.filter(hasLegacySprints).map(({ id, name, sprint_cycles }) => {
    const goal = sprint_cycles?.at(-1)?.goal
    return { kind: 'list', id, name: goal ? `${name} · ${goal}` : name }
  })
}

/** Brings what is planned in the sprints of a list to a sprint of its space. Their history stays. */
export async function reconcileLegacy(input: InputOf<typeof reconciling>, c: Changing): Promise<LegacyPreview> {
  const { space_id, source_id, sprint_id, apply, fingerprint } = input
  const list = await c.get('List', source_id)
  if (list.space_id !== space_id || !hasLegacySprints(list)) throw stale()
  const sprint = sprint_id ? await c.get('Sprint', sprint_id) : null
  if (sprint && sprint.space_id !== space_id) throw wrongInput('This sprint belongs to another space.')

  const tasks = await c.asSystem.list('Task', { query: { list_id: source_id }, limit: 100_000 })
  const planned = tasks.filter(task => !task.sprint_backlog && !task.parent_task_id)
  // What somebody has planned for a sprint of the space already stays there.
  const moving = planned.filter(task => isTaskLeft(task) && !task.sprint_id)
  const misdated = sprint ? moving.filter(startsAfterDue) : []
  const isOutside = (task: RecordOf<'Task'>) =>
    !!sprint && !startsAfterDue(task) && !!taskSprintDates(task, { sprint_id }, sprint).sprint_date_warning
  const preview = {
    moving_tasks: moving.length,
    historical_tasks: planned.filter(task => task.is_completed).length,
    outside_dates: moving.filter(isOutside).length,
  }
  const basis = [source_id, sprint, list.sprint_cycles, moving.map(task => [task.id, task.record_revision]), preview]
  const current = hashOfReview(basis)
  if (!apply)
    return { ...preview, ...(misdated.length && { misdated: await nameTasks(misdated, c) }), fingerprint: current }

  if (fingerprint !== current) throw stale()
  const reconciled_at = new Date().toISOString()
  const cycles = []
  for (const cycle of list.sprint_cycles ?? [])
    cycles.push({ ...(cycle.closed_at ? cycle : await closeCycle(c, source_id, cycle)), reconciled_at })
  await c.asSystem.update('List', source_id, { sprint_cycles: cycles })
  if (sprint_id) await changeTasks(c, moving, task => (task.sprint_id ? {} : { sprint_id }), true)
  return { ...preview, fingerprint: current }
}

const MOST_NAMED = 20

/** By the titles that the caller may read. */
async function nameTasks(tasks: readonly RecordOf<'Task'>[], c: Reading) {
  const open = await c.list('Task', { query: { id: tasks.map(({ id }) => id) }, sort: 'title', limit: MOST_NAMED })
  return { titles: open.map(({ title }) => title), more: tasks.length - open.length }
}
