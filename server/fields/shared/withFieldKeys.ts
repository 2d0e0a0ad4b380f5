import { isSame } from '#common/tasks/mergeTaskEdit.ts'
import type { TaskFields } from '#common/tasks/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { keepOfficialNumbers } from '#server/fields/keepOfficialNumbers.ts'

type Patch = Partial<TaskFields>

/** Browsers send the value of a field under its id. It stands under the key of the field too, by which others know it. */
export async function withFieldKeys<P extends Patch>(
  c: Pick<Reading, 'asSystem'>,
  patch: P,
  task: Patch & { id?: string } = {},
) {
  if (!patch.custom_fields_values) return patch
  const values = await keepOfficialNumbers(c, patch.custom_fields_values, task)
  const changed = Object.keys(values).filter(id => !isSame(values[id], task.custom_fields_values?.[id]))
  const fields = changed.length
    ? await c.asSystem.list('CustomField', { query: { id: changed }, limit: changed.length })
    : []
  const keyed = fields.flatMap(({ id, key }) => (key ? [[key, values[id]] as const] : []))
  return { ...patch, custom_fields_values: { ...values, ...Object.fromEntries(keyed) } }
}
