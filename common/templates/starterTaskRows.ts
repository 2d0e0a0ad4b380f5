import { addDays } from '#common/core/days.ts'
import { type StatusRecord, statusGroupOf } from '#common/tasks/statusVocabulary.ts'
import type { ListTemplate, TemplateExample, TemplateField } from '#common/templates/catalogue.ts'

/** A day, such as "2024-05-01", this many days after a moment. */
const dayAfter = (now: Date, days: number) => addDays(now.toISOString().slice(0, 10), days)

/** What a list shows of its tasks, beside the fields of its template. */
export const TEMPLATE_COLUMNS: readonly string[] = ['name', 'assignee', 'due', 'priority']

/** A task that a template brings along. */
export interface StarterTask {
  title: string
  description: string
  status: string
  priority: TemplateExample['priority']
  due_date: string
  start_date?: string
  /** By the keys of the fields. */
  custom_fields_values: Record<string, string>
}

/** The tasks of a list that is made now, among these statuses: every second one is on its way. */
export function starterTaskRows(
  { tasks, taskDescriptions, examples, fields, view }: ListTemplate,
  statuses: readonly StatusRecord[] = [],
  now = new Date(),
): StarterTask[] {
  const opening =
    statuses.find(status => statusGroupOf(status) === 'not_started') ??
    statuses.find(status => !['closed', 'done'].includes(statusGroupOf(status))) ??
    statuses[0]
  const working = statuses.find(status => statusGroupOf(status) === 'active') ?? opening
  return tasks.map((title, at) => {
    const example = examples[at]!
    return {
      title,
      description: taskDescriptions[at]!,
      status: (at % 2 ? working : opening)?.value || 'todo',
      priority: example.priority,
      due_date: exampleDates(example, now).due_date,
      ...(view === 'gantt' && { start_date: exampleDates(example, now).start_date }),
      custom_fields_values: exampleValues(fields, example, now),
    }
  })
}

export const exampleDates = ({ offset }: TemplateExample, now: Date) => ({
  start_date: dayAfter(now, offset),
  due_date: dayAfter(now, offset + 2),
})

/** What an example fills into each field. */
export const exampleValues = (fields: readonly TemplateField[], { text, offset }: TemplateExample, now: Date) =>
  Object.fromEntries(fields.map(({ key, type }) => [key, type === 'date' ? dayAfter(now, offset + 7) : text]))
