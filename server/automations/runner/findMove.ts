import { stepOf } from '#common/automations/catalogue/actions.ts'
import type { AutomationEventType } from '#common/automations/catalogue/events.ts'
import { makesTask } from '#common/automations/model/earlierTasks.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import { isTaskComplete } from '#common/tasks/taskStatusState.ts'
import { hasBegunAnew, type RunRow } from '#server/automations/queries.ts'
import { actionAt, pathAfter } from '#server/automations/runner/actionPaths.ts'
import type { RecordThen, RunState } from '#server/automations/runner/runState.ts'
import { findPast, stateOf } from '#server/automations/shared/aboutRecords.ts'
import { findStep } from '#server/automations/shared/steps.ts'
import type { Changing } from '#server/core/feature.ts'

type Run = Pick<RunRow, 'id' | 'rule' | 'workspace' | 'doc'>

/** Conditions on a stage or status. A rule that asks for it after a wait knows what it does. */
export const asksState = /^(\w+\.)?(status|stage_id)$/

/** These tell how a task stands. */
const ofTasks: readonly AutomationEventType[] = ['task.status_changed', 'task.completed']

/** Whether a step moves what the run is about: its record, or the task of whose status it has heard. */
export function movesOn({ type, params }: AutomationAction, { event, task }: Pick<RunState, 'event' | 'task'>) {
  if (type === 'change_record_state') return true
  if (type !== 'set_status' || !ofTasks.includes(event.type)) return false
  const { taskTarget = 'current' } = params
  return taskTarget === 'event' || (taskTarget === 'current' && task === event.context.task_id)
}

/** Where that stands now. */
export async function readState(c: Changing, { workspace, doc: { event } }: Run): Promise<RecordThen> {
  const inside = c.systemIn(workspace)
  if (!ofTasks.includes(event.type)) return stateOf(inside, event)
  const [task] = await inside.list('Task', { query: { id: event.context.task_id ?? '' } })
  if (event.type === 'task.completed') return { state: task && !isTaskComplete(task) ? undefined : 'done' }
  return { state: task?.status ?? undefined }
}

const writesToCustomer = ({ type }: AutomationAction) => !!stepOf(type)?.writesToCustomer

/** Whether the next steps, up to a decision or another wait, move what the run is about, or write to its customer. */
function lookAhead({ rule, event, at, task }: RunState) {
  const found = { isMoving: false, isWriting: false }
  for (let path = at; path; path = pathAfter(rule.actions_json, path)) {
    const action = actionAt(rule.actions_json, path)!
    const isOnlyWay = action.type === 'branch' || 'isOnlyWay' in (findStep(action.type) ?? {})
    // All that follows from a task that is done is meant for one that is.
    if (movesOn(action, { event, task }) || (event.type === 'task.completed' && !isOnlyWay)) found.isMoving = true
    if (writesToCustomer(action)) found.isWriting = true
    if (isOnlyWay) break
    if (makesTask(action)) task = undefined
  }
  return found
}

/** Of these a rule hears again when something comes back. It waits anew then. */
const returning: readonly AutomationEventType[] = ['crm.deal.stage_changed', 'crm.ticket.status_changed', ...ofTasks]

/** The waits and questions before something is written. */
const comesBefore = /^(request_approval|end_path|wait_(?!for_task).+)$/

/** Whether nothing follows from here but what is written to the customer. */
function hasOnlyLetters({ rule, at }: RunState) {
  for (let path = at; path; path = pathAfter(rule.actions_json, path)) {
    const action = actionAt(rule.actions_json, path)!
    if (!writesToCustomer(action) && !comesBefore.test(action.type)) return false
  }
  return true
}

interface Move {
  message: string
  /** Only this step is not meant for it any more, and the others are. */
  isAlone?: boolean
}

/** Why the next steps are not meant for it any more, if people have moved it or given it away while the run waited. */
export async function findMove(c: Changing, run: Run): Promise<Move | undefined> {
  const { doc, workspace } = run
  const { state, customer, event } = doc
  if (!state && !customer) return
  const { isMoving, isWriting } = lookAhead(doc)
  if (!isMoving && !isWriting) return
  const isBack = !!state && returning.includes(event.type) && (await hasBegunAnew(c.queries, run))
  const isMoved = isBack || (!!state && (await readState(c, run)).state !== state)
  const past = isWriting ? await findPast(c.systemIn(workspace), event, doc) : undefined
  const message = isMoved
    ? 'Its stage or status has changed in the meantime.'
    : 'What this was meant for has changed since.'
  if (isBack || (isMoving && isMoved) || past === 'MOVED' || (past && hasOnlyLetters(doc))) return { message }
  // What colleagues have to do stays to be done.
  if (past && writesToCustomer(actionAt(doc.rule.actions_json, doc.at!)!)) return { message, isAlone: true }
}
