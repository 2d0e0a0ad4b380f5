import { resolveVisibleCustomFields } from '#common/fields/customFields.ts'
import type { CustomFieldRecord } from '#common/fields/records.ts'
import { isSame } from '#common/tasks/mergeTaskEdit.ts'
import type { TaskFields } from '#common/tasks/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { keepOfficialNumbers } from '#server/fields/keepOfficialNumbers.ts'
import { contextOfTask } from '#server/fields/shared/findTaskFields.ts'

type Patch = Partial<TaskFields>

/**
 * Browsers send the value of a field under its id. It stands under the key of the field too, by which others know it, and under the ids of
 * its copies in other lists where the task has been. Two that a task shows beside each other have each their own, also while it is in
 * another list: there it shows what stands under the key.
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
  const edited = fields.filter(({ id, key }) => key && changed.has(id))
  const isAlike = (one: CustomFieldRecord, other: CustomFieldRecord) =>
    one.key === other.key && one.field_type === other.field_type
  const copies = fields.filter(one => !changed.has(one.id) && edited.some(other => isAlike(one, other)))
  const shown = copies.length
    ? resolveVisibleCustomFields(copies, await contextOfTask(c.asSystem, { ...task, ...patch }))
    : []
  const renewed = edited.flatMap(field => {
    const common = task.custom_fields_values?.[field.key!]
    const isMeant = ({ id }: { id: string }) => common === undefined || isSame(values[id], common)
    const elsewhere = copies.filter(copy => isAlike(copy, field) && !shown.includes(copy) && isMeant(copy))
    return [field.key!, ...elsewhere.map(({ id }) => id)].map(name => [name, values[field.id]] as const)
  })
  const all = { ...values, ...Object.fromEntries(renewed) }
  return { ...patch, custom_fields_values: await keepOfficialNumbers(c, all, task) }
}
