import { entities } from '#client/core/data/entities.ts'
import { keptIsDone } from '#client/core/tasks/keptIsDone.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'

/** Changes a task, given as the person saw it: what others have changed since then stays. */
export const changeTask = (task: RecordOf<'Task'>, patch: Patch<'Task'>) =>
  keptIsDone(entities.Task.update(task.id, { ...patch, __taskBase: { ...task } }))

export const addTask = (title: string, list_id: string, status = 'todo') =>
  keptIsDone(entities.Task.create({ title, list_id, status }))
