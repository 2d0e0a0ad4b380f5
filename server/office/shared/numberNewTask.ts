import type { RecordOf } from '#common/core/records.ts'
import { chosenSeries, issuedNumber, seriesIdsOf } from '#common/office/registration.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { issueNumber } from '#server/office/shared/issueNumber.ts'

type Task = RecordOf<'Task'>

/** Gives a new task the official numbers that come with it. What can not be numbered now, people register later. */
export async function numberNewTask(c: Changing, task: Task): Promise<Task> {
  const values = task.custom_fields_values ?? {}
  const chosen = Object.keys(values).filter(id => chosenSeries(values[id]) && !issuedNumber(values[id]))
  if (!chosen.length) return task
  const fields = await c.asSystem.list('CustomField', { query: { id: chosen } })
  const numbered: Record<string, unknown> = {}
  for (const { id, key, field_type, registration } of fields) {
    const series = chosenSeries(values[id])!
    const isDue = field_type === 'registration_number' && registration?.trigger !== 'finalize'
    if (!isDue || !seriesIdsOf(registration).includes(series)) continue
    try {
      const number = await issueNumber(c, series, { entity: 'Task', record_id: task.id, field_id: id })
      Object.assign(numbered, { [id]: number, ...(key && { [key]: number }) })
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
    }
  }
  return Object.keys(numbered).length
    ? c.asSystem.update('Task', task.id, { custom_fields_values: { ...values, ...numbered } })
    : task
}
