import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { recordStore } from '#client/core/data/records.ts'
import { request } from '#client/core/http/httpClient.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import type { SubmitAnswer, TaskSnapshot } from '#client/core/tasks/createTaskEditStore.ts'
import { type FieldValue, readFieldValue } from '#client/core/tasks/fieldValue.ts'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import type { AutomationSchedule } from '#common/automations/schedule.ts'
import type { Draft, Patch, RecordOf } from '#common/core/records.ts'
import type { NewTaskLink } from '#common/links/taskLinks.ts'
import type { ScheduleReview } from '#common/tasks/scheduleReview.ts'

// The one way in which tasks change. Every open view hears of these changes by itself, so nobody announces them again.
// Without connection they succeed all the same: the change is kept, stays on the screen and is sent later. What the server
// refuses is one of the store's coded errors.

export interface TaskWrite {
  /** As the server has it, or as it will be. */
  task: RecordOf<'Task'>
  /** The server has not been reached, and `cause` says why. */
  isKept: boolean
  cause?: unknown
}

const written = (answer: SubmitAnswer, expected: object) =>
  (answer.isKept ? { ...answer, task: expected } : { task: answer.task, isKept: false }) as TaskWrite

/** What a change may ask of the server beside the change itself. */
interface TaskWriteFlags {
  __skipFollowerNotify?: boolean
  __skipParentTaskNotify?: boolean
  __skipTaskActivity?: boolean
  __addFollowerEmails?: string[]
  __followerCascadeMode?: string
}
const flags = [
  '__skipFollowerNotify',
  '__skipParentTaskNotify',
  '__skipTaskActivity',
  '__addFollowerEmails',
  '__followerCascadeMode',
]
export type TaskPatch = Patch<'Task'> & TaskWriteFlags & { workspace_id?: string | null }

const notFields = [
  'updated_date',
  'updated_by',
  'record_revision',
  'task_id',
  'taskId',
  'id',
  'workspace_id',
  'workspaceId',
]

/** What of a patch is to be stored. */
export const taskWritePatch = (patch: object) =>
  Object.fromEntries(
    Object.entries(patch).filter(
      ([field, value]) =>
        value !== undefined && (field.startsWith('__') ? flags.includes(field) : !notFields.includes(field)),
    ),
  )

type NewTask = Draft<'Task'> & {
  workspace_id?: string | null
  client_request_id?: string
  schedule_review?: ScheduleReview
  links?: NewTaskLink[]
  repeat?: AutomationSchedule | null
}

/** Works without connection too: the task has its id at once, and what is changed of it next waits behind it. */
export async function createTask(task: NewTask) {
  const request = task.client_request_id
  // Whoever asks for the same again means the task that is still waiting here.
  const waiting = taskEditStore
    .pending()
    .find(edit => !!request && edit.operation === 'create' && edit.patch.client_request_id === request)
  const id = task.id ?? waiting?.task_id ?? newClientRequestId('task')
  const workspaceId = task.workspace_id ?? undefined
  const creation = taskEditStore.submit(id, taskWritePatch(task), { workspaceId, operation: 'create' })
  const answer = await creation.catch((error: unknown) => {
    taskEditStore.withdraw(id) // what is refused stands before the person again
    throw error
  })
  return written(answer, { ...task, id })
}

/** `base` is the task as the person saw it when they changed it, if that is not what the lists of this page show. */
export async function submitTaskUpdate(taskId: string, patch: TaskPatch, base?: TaskSnapshot) {
  const workspaceId = patch.workspace_id ?? undefined
  taskEditStore.remember(recordStore.find('Task', taskId))
  // Whether the task is complete, its new status says until the server has answered.
  const meaning = patch.status === undefined ? {} : { is_completed: null, is_closed: null }
  const seen = base ?? recordStore.find('Task', taskId)
  const answer = await taskEditStore.submit(taskId, { ...taskWritePatch(patch), ...meaning }, { base, workspaceId })
  return written(answer, { ...seen, ...patch, id: taskId })
}

export const deleteTask = (taskId: string, base?: TaskSnapshot) =>
  taskEditStore.submit(taskId, {}, { base, operation: 'delete' })

/** Without a parent task given, that stays as it is; null moves the task to the top of the list. */
export const moveTask = (
  workspaceId: string,
  taskId: string,
  listId: string,
  base?: TaskSnapshot,
  parentTaskId?: string | null,
) => submitTaskUpdate(taskId, { workspace_id: workspaceId, list_id: listId, parent_task_id: parentTaskId }, base)

/**
 * Sets one custom field of a task. Answers the record of its value, if the server keeps one from earlier. `recordId` is
 * that record's, for changes that name neither task nor field.
 */
export async function writeTaskFieldValue(
  change: Partial<FieldValue> & { __taskBase?: TaskSnapshot },
  recordId?: string,
): Promise<Partial<FieldValue>> {
  const isWhole = change.task_id && (change.key ?? change.field_name)
  const stored =
    recordId && !isWhole ? await request<FieldValue>('GET', `/entities/TaskField/${encodeURIComponent(recordId)}`) : {}
  const { __taskBase, ...record } = { ...stored, ...change }
  const { task_id = '', field_id } = record
  const workspaceId = record.workspace_id ?? getActiveWorkspaceId()
  const key = change.key ?? change.field_name ?? record.key ?? record.field_name

  // What is known of the other fields goes along on both sides, so that the server sees one change.
  const seen = __taskBase ?? taskEditStore.observed(task_id, workspaceId)
  const pending = taskEditStore.pendingPatch({ id: task_id, workspace_id: workspaceId }, ['custom_fields_values'])
  const known = { ...seen?.custom_fields_values, ...(pending.custom_fields_values as object) }
  const value = readFieldValue(change)
  const changed = Object.fromEntries([key, field_id].flatMap(name => (name ? [[name, value]] : [])))
  const { isKept } = await submitTaskUpdate(
    task_id,
    { workspace_id: workspaceId, custom_fields_values: { ...known, ...changed } },
    seen && { ...seen, custom_fields_values: known },
  )

  if (isKept) return record
  const search = { query: { task_id }, sort: '-created_date', limit: 500 }
  const records = await request<FieldValue[]>('POST', '/entities/TaskField/filter', search)
  return records.find(other => other.key === key || (!!field_id && other.field_id === field_id)) ?? record
}
