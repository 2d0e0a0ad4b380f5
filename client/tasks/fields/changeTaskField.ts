import { recordStore } from '#client/core/data/records.ts'
import { byAge } from '#client/core/tasks/keptEdits.ts'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import { submitTaskUpdate } from '#client/core/tasks/taskWrites.ts'
import type { RecordOf } from '#common/core/records.ts'
import { type CustomField, fieldValueOf, withFieldValue } from '#common/fields/customFields.ts'

/**
 * Changes what a task holds in a field, also while no screen shows the task any more. `change` gets the value as this device
 * knows it by then, with what is not sent yet.
 */
export async function changeTaskField(
  { id, workspace_id }: { id: string; workspace_id?: string | null },
  field: CustomField,
  change: (value: unknown) => unknown,
) {
  const seen = recordStore.find('Task', id) as RecordOf<'Task'> | undefined
  const unsent = taskEditStore
    .pending()
    .filter(edit => edit.task_id === id && edit.state === 'PENDING' && edit.patch.custom_fields_values)
    .toSorted(byAge)
    .at(-1)
  const known = { ...seen?.custom_fields_values, ...(unsent?.patch.custom_fields_values as object) }
  const value = change(fieldValueOf({ custom_fields_values: known }, field))
  const patch = { workspace_id, custom_fields_values: withFieldValue({ custom_fields_values: known }, field, value) }
  await submitTaskUpdate(id, patch, seen && { ...seen, custom_fields_values: known })
}
