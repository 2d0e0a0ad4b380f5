import type { Patch, RecordOf } from '#common/core/records.ts'
import { isOpenSprint, taskSprintDates } from '#common/sprints/scrumRules.ts'
import { findSlip } from '#common/tasks/findSlip.ts'
import { isTaskLeft } from '#common/tasks/taskStatusState.ts'
import { joinTurn } from '#server/core/database/waitForTurn.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { sprintOver } from '#server/sprints/errors.ts'

type Task = RecordOf<'Task'>
type TaskPatch = Patch<'Task'>

const dates = ['start_date', 'due_date'] as const

/**
 * What a change of a task means for its sprint, and for the dates that come from that. `left`: the sprint that it had where it comes back to
 * now.
 */
export async function withSprint<P extends TaskPatch>(
  c: Changing,
  patch: P,
  task: Task,
  left = findSlip(patch, task)?.sprint_id,
): Promise<P & TaskPatch> {
  const space = patch.space_id === undefined ? task.space_id : patch.space_id
  const leaves = !!task.sprint_id && space !== task.space_id
  const keeps = !leaves && !(await comesBackTooLate(c, patch, task))
  const returns = !!left && !task.sprint_id && patch.sprint_id === undefined && (await mayReturn(c, left, task, patch))
  const stays = returns ? left : keeps ? task.sprint_id : null
  const sprint_id = patch.sprint_id === undefined ? stays : patch.sprint_id || null
  const moves = (task.sprint_id ?? null) !== (sprint_id ?? null)
  // A change that says itself which dates are those of the sprint comes from there.
  const isChosen = !patch.sprint_date_defaults && dates.some(field => field in patch)
  if (!moves && !(sprint_id && isChosen)) return patch

  const isOpen = !moves || !sprint_id || (await keepOpen(c, sprint_id))
  const sprint = sprint_id ? await findSprint(c, sprint_id) : null
  if (moves && sprint_id && !returns) {
    if (sprint?.space_id !== space) throw wrongInput('This sprint belongs to another space.')
    if (!isOpen || !sprint || !isOpenSprint(sprint)) throw sprintOver()
  }
  return withDates(task, { ...patch, ...(moves && { sprint_id }) }, sprint)
}

/** In a sprint that is over lies only what was done there. */
async function mayReturn(c: Changing, id: string, task: Task, patch: TaskPatch) {
  const after = { ...task, ...patch }
  const isLeft = isTaskLeft(after)
  if (isLeft && !(await keepOpen(c, id))) return false
  const sprint = await findSprint(c, id)
  return !!sprint && sprint.space_id === after.space_id && (!isLeft || isOpenSprint(sprint))
}

/** Whoever opens a task again whose sprint is over, or that lies in another space by now, finds it in the backlog, with all that waits. */
async function comesBackTooLate(c: Changing, patch: TaskPatch, task: Task) {
  if (!task.sprint_id || isTaskLeft(task) || !isTaskLeft({ ...task, ...patch })) return false
  if (!(await keepOpen(c, task.sprint_id))) return true
  const sprint = await findSprint(c, task.sprint_id)
  return !sprint || !isOpenSprint(sprint) || sprint.space_id !== task.space_id
}

/** The same for a new task. One that is copied or brought along does not fail for want of its sprint. */
export async function withFirstSprint<D extends TaskPatch>(c: Changing, draft: D): Promise<D & TaskPatch> {
  if (!draft.sprint_id) return draft
  const isOpen = await keepOpen(c, draft.sprint_id)
  const sprint = await findSprint(c, draft.sprint_id)
  const isFor = !!sprint && sprint.space_id === draft.space_id && isOpenSprint(sprint)
  const target = isOpen && isFor ? sprint : null
  const { start_date, due_date, sprint_date_defaults, sprint_id } = draft
  const before = { start_date, due_date, sprint_date_defaults, sprint_id: target ? null : sprint_id }
  return { ...draft, ...withDates(before, { sprint_id: target?.id ?? null }, target) }
}

/** Nobody closes the sprint until this change is over. False if somebody is doing it: what comes now would stay behind in it. */
const keepOpen = (c: Changing, id: string) => joinTurn(c.queries, closingOf(id))

/** What those take turns at who close a sprint and who put tasks into it. */
export const closingOf = (sprint: string) => `end of sprint ${sprint}`

const findSprint = async (c: Changing, id: string) => (await c.asSystem.list('Sprint', { query: { id }, limit: 1 }))[0]

function withDates<P extends TaskPatch>(
  task: Parameters<typeof taskSprintDates>[0],
  patch: P,
  sprint: RecordOf<'Sprint'> | null | undefined,
) {
  try {
    return taskSprintDates(task, patch, sprint ?? null)
  } catch (error) {
    throw wrongInput((error as Error).message)
  }
}
