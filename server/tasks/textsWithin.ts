import { labelsOfFile } from '#common/files/namesOfFiles.ts'
import type { TaskFields } from '#common/tasks/records.ts'

/** Longer ones are pictures, such as that of a signature. */
const LONGEST_VALUE = 1000

/** Dates are written differently wherever people see them. */
const isWritten = (value: unknown): value is string =>
  typeof value === 'string' && value.length <= LONGEST_VALUE && !/^\d{4}-\d\d-\d\d/.test(value)

/** What somebody may remember of a task besides its title: an item of a checklist, a file. */
export function textsWithin({ action_items, attachments }: TaskFields) {
  const checklists = (action_items ?? []).flatMap(({ name, items }) => [name, ...items.map(({ text }) => text)])
  return [...checklists, ...(attachments ?? []).flatMap(labelsOfFile)]
}

/** The same of what stands in its fields. */
export const textsInFields = ({ custom_fields_values }: TaskFields) => [
  ...new Set(Object.values(custom_fields_values ?? {}).filter(isWritten)),
]
