import { makesTask } from '#common/automations/model/earlierTasks.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import type { RunRow } from '#server/automations/queries.ts'
import { actionAt, pathAfter } from '#server/automations/runner/actionPaths.ts'
import type { RunState } from '#server/automations/runner/runState.ts'
import { stateOf } from '#server/automations/shared/aboutRecords.ts'
import { findStep } from '#server/automations/shared/steps.ts'
import type { Changing } from '#server/core/feature.ts'

type Run = Pick<RunRow, 'workspace' | 'doc'>

/** Conditions on a stage or status. A rule that asks for it after a wait knows what it does. */
export const asksState = /^(\w+\.)?(status|stage_id)$/

/** Whether a step moves what the run is about: its record, or the task of whose status it has heard. */
export function movesOn({ type, params }: AutomationAction, { event, task }: Pick<RunState, 'event' | 'task'>) {
  if (type === 'change_record_state') return true
  if (type !== 'set_status' || event.type !== 'task.status_changed') return false
  const { taskTarget = 'current' } = params
  return taskTarget === 'event' || (taskTarget === 'current' && task === event.context.task_id)
}

/** Where that stands now. */
export async function readState(c: Changing, { workspace, doc: { event } }: Run) {
  const inside = c.systemIn(workspace)
  if (event.type !== 'task.status_changed') return stateOf(inside, event)
  const [task] = await inside.list('Task', { query: { id: event.context.task_id ?? '' } })
  return task?.status ?? undefined
}

/**
 * Whether the next steps, up to a decision or another wait, are only right where it stood: they move it, or write to a customer because
 * of where their ticket stands.
 */
function hangsOnState(doc: RunState) {
  const { rule, event, at } = doc
  const told = event.type === 'crm.ticket.status_changed' ? ['email_customer', 'text_customer'] : []
  let { task } = doc
  for (let path = at; path; path = pathAfter(rule.actions_json, path)) {
    const action = actionAt(rule.actions_json, path)!
    if (told.includes(action.type) || movesOn(action, { event, task })) return true
    if (action.type === 'branch' || 'isOnlyWay' in (findStep(action.type) ?? {})) return false
    if (makesTask(action)) task = undefined
  }
  return false
}

/** Whether somebody has moved it while the run waited, so that the next steps are not meant for it any more. */
export async function isMovedOn(c: Changing, run: Run) {
  const { doc } = run
  return !!doc.state && hangsOnState(doc) && (await readState(c, run)) !== doc.state
}
