import type { InputOf } from '#common/core/functions.ts'
import { withFieldValue } from '#common/fields/customFields.ts'
import type * as functions from '#common/fields/functions.ts'
import { isSame } from '#common/tasks/mergeTaskEdit.ts'
import type { Changing } from '#server/core/feature.ts'
import { changeTask } from '#server/tasks/shared/changeTask.ts'

type Input = InputOf<typeof functions.renameFieldOptions>

export async function renameFieldOptions({ field_id, names }: Input, c: Changing) {
  const rename = (option: unknown) =>
    typeof option === 'string' && Object.hasOwn(names, option) ? names[option]! : option
  const field = await c.update('CustomField', field_id, ({ options = [] }) => ({
    options: options.map(option => rename(option) as string),
  }))
  const place = { list: 'list_id', space: 'space_id' }[field.location_type as 'list' | 'space']
  const tasks = await c.asSystem.list('Task', {
    query: place ? { [place]: field.location_id } : {},
    projection: 'task_list',
    limit: 10_000,
  })
  for (const { id, custom_fields_values = {} } of tasks) {
    const value = custom_fields_values[field_id]
    const next = Array.isArray(value) ? value.map(rename) : rename(value)
    if (isSame(value, next)) continue
    // Nobody has given the task another value: its history says nothing of this.
    await changeTask(c, id, task => ({ custom_fields_values: withFieldValue(task, { id: field_id }, next) }), true)
  }
  return field
}
