/** The value of one custom field of a task, as a record of its own. */
export interface FieldValue {
  task_id: string
  workspace_id?: string | null
  field_id?: string | null
  key?: string | null
  field_name?: string | null
  value?: unknown
  field_value?: unknown
}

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
