import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Copies a task, and with `with_subtasks` all that lies in it. Answers the copy, which lies beside the task. */
export const duplicateTask =
  change<(input: { task_id: string; with_subtasks: boolean; client_request_id?: string }) => RecordOf<'Task'>>()
