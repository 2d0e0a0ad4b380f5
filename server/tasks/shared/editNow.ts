import type { RecordOf } from '#common/core/records.ts'
import type { TaskEditRequest } from '#common/tasks/edits.ts'
import type { Changing } from '#server/core/feature.ts'
import { editTask } from '#server/tasks/shared/editTask.ts'

/** Edits a task in the name of the caller, whatever it was like when they asked for that, unless they have `seen` it. */
export const editNow = (
  c: Changing,
  task_id: string,
  operation: TaskEditRequest['operation'],
  patch: object = {},
  seen: { record_revision?: string } = {},
): Promise<{ task: RecordOf<'Task'> | null }> =>
  editTask(
    {
      task_id,
      operation,
      patch: { ...patch },
      mutation_id: crypto.randomUUID(),
      workspace_id: c.caller.workspace,
      base_revision: seen.record_revision ?? 'unobserved',
      base_snapshot: { ...seen },
      base_site: '',
    },
    c,
  )
