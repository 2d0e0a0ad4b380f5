import { entities } from '#client/core/data/entities.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'
import * as functions from '#common/tasks/functions.ts'

type Task = RecordOf<'Task'>

const { duplicateTask: duplicate, mergeTasks: merge, handOverTasks } = callable(functions)
export { handOverTasks }
export const duplicateTask = asRequest('TASK_COPY', duplicate, ({ task_id }) => ({ subject: task_id }))
export const mergeTasks = asRequest('TASK_MERGE', merge, ({ task_id }) => ({ subject: task_id }))

/** Changes a task, given as the person saw it: what others have changed since then stays. */
export const changeTask = (task: Task, patch: Patch<'Task'>) =>
  entities.Task.update(task.id, { ...patch, __taskBase: { ...task } })

export const addTask = (task: Patch<'Task'> & { title: string }) => entities.Task.create(task)

export const deleteTask = (task: Task) => entities.Task.delete(task.id, { __taskBase: { ...task } })
