import type { CustomField } from '#common/fields/customFields.ts'
import type { TaskFields } from '#common/tasks/records.ts'
import type { Reading } from '#server/core/feature.ts'

/** What people have given to one task alone. */
const given = ['voting', 'signature']

export type ChangeValue = (field: CustomField, value: unknown) => unknown

/** What a task holds in its fields, for another one like it. `change` may say otherwise. */
export async function copyValues(
  c: Pick<Reading, 'asSystem'>,
  values: TaskFields['custom_fields_values'],
  change: ChangeValue = (_, value) => value,
) {
  const ids = Object.keys(values ?? {})
  if (!values || !ids.length) return values
  const fields = await c.asSystem.list('CustomField', { query: { id: ids }, limit: ids.length })
  const copied = fields.flatMap(field => {
    const value = given.includes(field.field_type) ? null : change(field, values[field.id])
    return [field.id, field.key].map(name => [name ?? field.id, value] as const)
  })
  return { ...values, ...Object.fromEntries(copied) }
}
