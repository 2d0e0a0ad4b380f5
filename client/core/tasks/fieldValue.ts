import type { Records } from '#common/core/records.ts'

export type FieldValue = Records['TaskField'] & { workspace_id?: string | null }

/** Values come as JSON, or as the text itself. "0.10" or a very long number would not survive the reading. */
export function readFieldValue(record: Pick<FieldValue, 'value' | 'field_value'>) {
  const value = 'value' in record ? record.value : record.field_value
  if (typeof value !== 'string') return value
  try {
    const read: unknown = JSON.parse(value)
    return JSON.stringify(read) === value ? read : value
  } catch {
    return value
  }
}
