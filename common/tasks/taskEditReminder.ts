/** What people can be reminded of when they close a task that they have edited. */
export const TASK_EDIT_REMINDER_FIELDS = ['status', 'assignees'] as const
export type EditReminderField = (typeof TASK_EDIT_REMINDER_FIELDS)[number]

export interface EditReminderSetting {
  enabled: boolean
  /** The first of the fields. Settings from before there could be several have nothing else. */
  field: EditReminderField
  /** Those that are watched, which can be none. */
  fields?: EditReminderField[]
}

/** Makes sense of the setting as somebody has stored it. */
export function normalizeEditReminderSetting(stored: unknown): EditReminderSetting {
  const { enabled, field, fields } = Object(stored) as Record<string, unknown>
  const watched = Array.isArray(fields) ? TASK_EDIT_REMINDER_FIELDS.filter(name => fields.includes(name)) : undefined
  return {
    enabled: enabled === true,
    field: watched?.[0] ?? (field === 'assignees' ? 'assignees' : 'status'),
    ...(watched && { fields: watched }),
  }
}

/** The fields that the setting watches. */
export function editReminderFields(stored: unknown): EditReminderField[] {
  const { field, fields } = normalizeEditReminderSetting(stored)
  return fields ?? [field]
}
