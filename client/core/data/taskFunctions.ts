import type { TaskSnapshot } from '#client/core/tasks/createTaskEditStore.ts'
import { createTask, deleteTask, submitTaskUpdate, type TaskPatch } from '#client/core/tasks/taskWrites.ts'

export interface TaskCall {
  task_id?: string
  taskId?: string
  id?: string
  /** The task as the person saw it. */
  __taskBase?: TaskSnapshot
}
export type TaskUpdate = TaskCall & TaskPatch & { updates?: TaskPatch }

const idOf = ({ task_id, taskId, id = '' }: TaskCall) => task_id ?? taskId ?? id

/** Without `updates`, the call itself holds the changed fields. */
const updateTask = ({ updates, ...call }: TaskUpdate) => submitTaskUpdate(idOf(call), updates ?? call, call.__taskBase)

/** What elsewhere would be functions of the server: tasks change on the device first, and are sent from there. */
export const taskFunctions = {
  createTask,
  updateTask,
  updateTaskLocation: updateTask,
  archiveTask: (call: TaskCall) => updateTask({ ...call, updates: { is_archived: true } }),
  deleteTask: (call: TaskCall) => deleteTask(idOf(call), call.__taskBase),
}
