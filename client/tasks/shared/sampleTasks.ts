import { sampleRecord } from '#client/ui/preview/sampleRecord.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { TaskFields } from '#common/tasks/records.ts'

/** Tasks that are nowhere stored, in the order in which they are given, for `SampleTasks`. */
export const sampleTasks = (tasks: readonly (Partial<TaskFields> & { title: string })[], now = new Date()) =>
  tasks.map((task, at): RecordOf<'Task'> => ({
    ...sampleRecord(`preview-task-${at}`, new Date(now.getTime() + at)),
    task_number: at + 1,
    ...task,
  }))
