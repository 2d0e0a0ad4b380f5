import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Copies a task, and with `with_subtasks` all that lies in it. Answers the copy, which lies beside the task or in `list_id`. */
export const duplicateTask =
  change<(input: { task_id: string; with_subtasks: boolean; list_id?: string }) => RecordOf<'Task'>>()

/** Puts what a task says, and what lies in it, into another one, and archives it. Answers the other one. */
export const mergeTasks = change<(input: { task_id: string; target_id: string }) => RecordOf<'Task'>>()

/** Gives these tasks of somebody to a colleague, as far as the caller may change them. Answers how many. */
export const handOverTasks = change<(input: { from: string; to: string; task_ids: string[] }) => { tasks: number }>()
