import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { type Language } from '#common/core/text/language.ts'
import { locales } from '#common/core/text/numbers.ts'
import { describeTaskPriority, isBuiltInPriority, type TaskPriority } from '#common/tasks/priorities.ts'

/** One that people add. Tasks store its value, so it stays whatever the priority is called later. */
export const newPriority = (name: string): TaskPriority => ({
  value: newClientRequestId('flag'),
  name,
  color: '#4f7dff',
  level: 'normal',
})

/** The priorities as they can be stored, or nothing if people could not tell them apart. */
export function validatePriorityRows(rows: readonly TaskPriority[], language: Language) {
  const trimmed = rows.map(row => ({ ...row, name: row.name.trim() }))
  const labels = trimmed.map(({ value }) =>
    describeTaskPriority(value, language, trimmed).label.toLocaleLowerCase(locales[language]),
  )
  const isNamed = ({ value, name }: TaskPriority) => name.length <= 80 && (!!name || isBuiltInPriority(value))
  return trimmed.length <= 40 && trimmed.every(isNamed) && new Set(labels).size === labels.length ? trimmed : null
}
