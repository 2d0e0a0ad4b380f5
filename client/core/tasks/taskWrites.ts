import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import type { TaskSnapshot } from '#client/core/tasks/createTaskEditStore.ts'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import type { Draft, Patch, RecordOf } from '#common/core/records.ts'
import type { TaskEditAnswer } from '#common/tasks/edits.ts'

// The one way in which tasks change. Every open view hears of these changes by itself, so nobody announces them again.
// They fail with the store's coded errors. TASK_EDIT_PENDING is no failure to the person: the change is kept, stays on
// the screen and is sent later.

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

/** Works without connection too: the task has its id at once, and what is changed of it next waits behind it. */
export async function createTask(task: Draft<'Task'> & { workspace_id?: string | null }) {
  const id = task.id ?? newClientRequestId('task')
  const workspaceId = task.workspace_id ?? undefined
  const answer = await taskEditStore.submit(id, taskWritePatch(task), { workspaceId, operation: 'create' })
  return answer.task as RecordOf<'Task'>
}

/** `base` is the task as the person saw it when they changed it. */
export async function submitTaskUpdate(taskId: string, patch: TaskPatch, base?: TaskSnapshot) {
  const workspaceId = patch.workspace_id ?? undefined
  const answer = await taskEditStore.submit(taskId, taskWritePatch(patch), { base, workspaceId })
  return answer.task as RecordOf<'Task'>
}

export const deleteTask = (taskId: string, base?: TaskSnapshot): Promise<TaskEditAnswer> =>
  taskEditStore.submit(taskId, {}, { base, operation: 'delete' })

/** Without a parent task given, that stays as it is; null moves the task to the top of the list. */
export const moveTask = (
  workspaceId: string,
  taskId: string,
  listId: string,
  base?: TaskSnapshot,
  parentTaskId?: string | null,
) => submitTaskUpdate(taskId, { workspace_id: workspaceId, list_id: listId, parent_task_id: parentTaskId }, base)
