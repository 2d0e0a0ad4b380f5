import { isSame } from '#common/tasks/mergeTaskEdit.ts'
import type { TaskFields } from '#common/tasks/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { keepOfficialNumbers } from '#server/fields/keepOfficialNumbers.ts'

type Patch = Partial<TaskFields>

/**
 * Browsers send the value of a field under its id. It stands under the key of the field too, by which others know it, and under the ids of
 * its copies in other lists where the task has been.
 */
export async function withFieldKeys<P extends Patch>(
  c: Pick<Reading, 'asSystem'>,
  patch: P,
  task: Patch & { id?: string } = {},
) {
  const { custom_fields_values: values } = patch
  if (!values) return patch
  const ids = Object.keys(values)
  const changed = new Set(ids.filter(id => !isSame(values[id], task.custom_fields_values?.[id])))
  const fields = changed.size ? await c.asSystem.list('CustomField', { query: { id: ids }, limit: ids.length }) : []
  const renewed = fields.flatMap(({ id, key, field_type }) => {
    if (!key || !changed.has(id)) return []
    const copies = fields.filter(copy => copy.key === key && copy.field_type === field_type && !changed.has(copy.id))
    return [key, ...copies.map(copy => copy.id)].map(name => [name, values[id]] as const)
  })
  const all = { ...values, ...Object.fromEntries(renewed) }
  return { ...patch, custom_fields_values: await keepOfficialNumbers(c, all, task) }
}
