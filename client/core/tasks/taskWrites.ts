import { publishEntityChange } from '#client/core/data/changes.ts'
import { type TaskSnapshot, taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import type { Draft, Patch, RecordOf } from '#common/core/records.ts'
import type { TaskEditRequest } from '#common/tasks/edits.ts'

// The one way in which tasks change. These calls announce themselves to the open views, so nobody wraps them again.

export const createTask = (task: Draft<'Task'>) =>
  submit(task.id ?? crypto.randomUUID(), { ...task }, 'create') as Promise<RecordOf<'Task'>>

/** `base` is the task as the person saw it when they changed it. */
export const submitTaskUpdate = (taskId: string, patch: Patch<'Task'>, base?: TaskSnapshot) =>
  submit(taskId, { ...patch }, 'update', base) as Promise<RecordOf<'Task'>>

export const deleteTask = (taskId: string, base?: TaskSnapshot) => submit(taskId, {}, 'delete', base)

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
    const { task } = await taskEditStore.submit(id, patch, { base, operation })
    publishEntityChange('Task', action, task ?? { id }, 'confirmed', mutationId)
    return task
  } catch (error) {
    publishEntityChange('Task', action, null, 'refresh', mutationId, { id })
    throw error
  }
}
