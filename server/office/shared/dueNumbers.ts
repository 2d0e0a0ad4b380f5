import type { Patch, RecordOf } from '#common/core/records.ts'
import { chosenSeries, issuedNumber, type RegistrationSettings, seriesIdsOf } from '#common/office/registration.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { issueNumber } from '#server/office/issueNumber.ts'

type Task = RecordOf<'Task'>
type Values = NonNullable<Task['custom_fields_values']>

/** Gives a new task the official numbers that come with it. */
export async function numberNewTask(c: Changing, task: Task): Promise<Task> {
  const numbers = await issueDue(c, task, 'create')
  if (!Object.keys(numbers).length) return task
  return c.asSystem.update('Task', task.id, { custom_fields_values: { ...task.custom_fields_values, ...numbers } })
}

/** Being done is what makes a task final: with that come the official numbers that have waited for it. */
export async function withFinalNumbers(c: Changing, task: Task, patch: Patch<'Task'>): Promise<Patch<'Task'>> {
  if (!patch.is_completed || task.is_completed) return patch
  const { custom_fields_values = {} } = { ...task, ...patch }
  const numbers = await issueDue(c, { id: task.id, custom_fields_values }, 'finalize')
  if (!Object.keys(numbers).length) return patch
  return { ...patch, custom_fields_values: { ...custom_fields_values, ...numbers } }
}

/** For each field whose series is chosen, the number that is due now. What can not be numbered, people register later. */
async function issueDue(
  c: Changing,
  { id: record_id, custom_fields_values: values = {} }: Pick<Task, 'id' | 'custom_fields_values'>,
  trigger: NonNullable<RegistrationSettings['trigger']>,
) {
  const chosen = Object.keys(values).filter(id => chosenSeries(values[id]) && !issuedNumber(values[id]))
  const numbers: Values = {}
  if (!chosen.length) return numbers
  for (const { id, key, field_type, registration } of await c.asSystem.list('CustomField', { query: { id: chosen } })) {
    const series = chosenSeries(values[id])!
    const isDue = field_type === 'registration_number' && (registration?.trigger ?? 'create') === trigger
    if (!isDue || !seriesIdsOf(registration).includes(series)) continue
    try {
      numbers[id] = await issueNumber(c, series, { entity: 'Task', record_id, field_id: id })
      if (key) numbers[key] = numbers[id]
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
    }
  }
  return numbers
}
