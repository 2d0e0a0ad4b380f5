import { createTask } from '#client/core/tasks/taskWrites.ts'
import type { NewTask } from '#client/tasks/create/useNewTask.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Creates a task. Without connection it stays on the device, and is as good as created. */
export async function sendNewTask(task: NewTask): Promise<RecordOf<'Task'>> {
  try {
    return await createTask(task)
  } catch (error) {
    if ((error as { code?: string }).code !== 'TASK_EDIT_PENDING') throw error
    return task as RecordOf<'Task'>
  }
}
