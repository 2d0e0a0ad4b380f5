import { publishEntityChange } from '#client/core/data/changes.ts'
import type { TaskSnapshot } from '#client/core/tasks/createTaskEditStore.ts'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import type { Draft, Patch, RecordOf } from '#common/core/records.ts'
import type { TaskEditAnswer, TaskEditRequest } from '#common/tasks/edits.ts'

// The one way in which tasks change. These calls announce themselves to the open views, so nobody wraps them again.
// They fail with the store's coded errors. TASK_EDIT_PENDING is none to the person: the change is kept, stays on the
// screen and is sent later.

/** What a change of a task may ask of the server beside the change itself. */
export interface TaskWriteFlags {
  __skipFollowerNotify?: boolean
  __skipParentTaskNotify?: boolean
  __skipTaskActivity?: boolean
  __addFollowerEmails?: string[]
  __followerCascadeMode?: string
}
export type TaskPatch = Patch<'Task'> & TaskWriteFlags & { workspace_id?: string }

/** Works without connection too: the task has its id at once, and what is changed of it next waits behind it. */
export const createTask = (task: Draft<'Task'> & { workspace_id?: string }) =>
  submit(task.id ?? crypto.randomUUID(), { ...task }, 'create').then(answer => answer.task as RecordOf<'Task'>)

/** `base` is the task as the person saw it when they changed it. */
export const submitTaskUpdate = (taskId: string, patch: TaskPatch, base?: TaskSnapshot) =>
  submit(taskId, { ...patch }, 'update', base).then(answer => answer.task as RecordOf<'Task'>)

export const deleteTask = (taskId: string, base?: TaskSnapshot): Promise<TaskEditAnswer> =>
  submit(taskId, {}, 'delete', base)

/** Without a parent task given, that stays as it is; null moves the task to the top of the list. */
export const moveTask = (
  workspaceId: string,
  taskId: string,
  listId: string,
  base?: TaskSnapshot,
  parentTaskId?: string | null,
) => submitTaskUpdate(taskId, { workspace_id: workspaceId, list_id: listId, parent_task_id: parentTaskId }, base)

// PROVISIONAL: an edit that waits for the connection is shown as if it had failed.
async function submit(
  id: string,
  patch: Record<string, unknown>,
  operation: TaskEditRequest['operation'],
  base?: TaskSnapshot,
) {
  const mutationId = `task-${operation}-${id}-${Date.now()}`
  const action = operation === 'create' ? 'created' : operation === 'update' ? 'updated' : 'deleted'
  publishEntityChange('Task', action, { ...patch, id }, 'optimistic', mutationId)
  try {
    const answer = await taskEditStore.submit(id, patch, { base, operation })
    publishEntityChange('Task', action, answer.task ?? { id }, 'confirmed', mutationId)
    return answer
  } catch (error) {
    publishEntityChange('Task', action, null, 'refresh', mutationId, { id })
    throw error
  }
}
