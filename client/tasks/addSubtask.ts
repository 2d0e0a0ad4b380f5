import { createTask } from '#client/core/tasks/taskWrites.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'

/** Puts a new task into another one. It lies where that lies, and belongs to the same people. */
export const addSubtask = (
  { id, list_id, workspace_id }: RecordOf<'Task'>,
  title: string,
  fields: Patch<'Task'> & { id?: string } = {},
) => createTask({ ...fields, title, parent_task_id: id, list_id, workspace_id })
