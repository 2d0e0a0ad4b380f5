import type { RecordOf } from '#common/core/records.ts'
import type { TaskFields } from '#common/tasks/records.ts'
import type { TemplateItem } from '#common/templates/catalogue.ts'
import { exampleDates, exampleValues } from '#common/templates/starterTaskRows.ts'

/** A saved task as it stands among the built-in templates. */
export const savedTemplateItem = ({
  id,
  name,
  description,
  category,
  icon,
  data,
}: RecordOf<'TaskTemplate'>): TemplateItem => ({
  id,
  savedId: id,
  kind: 'task',
  name,
  description: description ?? undefined,
  category,
  icon,
  data,
  fields: [],
  lists: [],
  tasks: [],
})

/** What a new task begins with that is made from a template. Fields that its list does not have are left out there. */
export function toTaskInitialValues(item: TemplateItem, now = new Date()): Partial<TaskFields> {
  const { name, description = '', example, fields, data } = item
  if (!example) {
    const { title, description: about, ...body } = data ?? {}
    const given = Object.entries(body).filter(([, value]) => (Array.isArray(value) ? value.length : value))
    return { title: title || name, description: about || description, ...Object.fromEntries(given) }
  }
  return {
    title: name,
    description,
    priority: example.priority,
    due_date: exampleDates(example, now).due_date,
    custom_fields_values: exampleValues(fields, example, now),
  }
}

/** What a template adds to a task that is being written already: what somebody has written or chosen stays. */
export function addToDraft(
  draft: Partial<TaskFields>,
  { description, custom_fields_values, ...values }: Partial<TaskFields>,
): Partial<TaskFields> {
  const isOpen = (field: string) => {
    const value = draft[field as keyof TaskFields]
    return typeof value === 'string' ? !value.trim() : Array.isArray(value) ? !value.length : value == null
  }
  return {
    ...Object.fromEntries(Object.entries(values).filter(([field]) => isOpen(field))),
    description: [draft.description, description].filter(text => text?.trim()).join('\n\n'),
    custom_fields_values: { ...custom_fields_values, ...draft.custom_fields_values },
  }
}
