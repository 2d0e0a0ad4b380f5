import type { Patch, RecordOf } from '#common/core/records.ts'
import {
  chosenSeries,
  issuedNumber,
  type RegistrationSettings,
  seriesIdsOf,
  toIssuedNumber,
} from '#common/office/registration.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { issueNumber } from '#server/office/shared/issueNumber.ts'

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

/** For each field whose series is chosen, the number that is due now. */
async function issueDue(
  c: Changing,
  { id: record_id, custom_fields_values: values = {} }: Pick<Task, 'id' | 'custom_fields_values'>,
  trigger: NonNullable<RegistrationSettings['trigger']>,
) {
  const chosen = Object.keys(values).filter(id => chosenSeries(values[id]) && !issuedNumber(values[id]))
  const numbers: Values = {}
  if (!chosen.length) return numbers
  const fields = await c.asSystem.list('CustomField', { query: { id: chosen } })
  const due = fields.flatMap(({ id: field_id, field_type, registration }) => {
    const series = chosenSeries(values[field_id])!
    const isDue = field_type === 'registration_number' && (registration?.trigger ?? 'create') === trigger
    return isDue && seriesIdsOf(registration).includes(series) ? [{ field_id, series }] : []
  })
  for (const entry of await issueForFields(c, { entity: 'Task', record_id }, due)) {
    const { id, key } = fields.find(({ id }) => id === entry.field_id)!
    numbers[id] = toIssuedNumber(entry)
    if (key) numbers[key] = numbers[id]
  }
  return numbers
}

/** A number for each of these fields. What can not be numbered now, people register later. */
export async function issueForFields(
  c: Changing,
  about: { entity: string; record_id: string },
  wanted: { field_id: string; series: string }[],
) {
  const entries: RecordOf<'OfficialRegistration'>[] = []
  for (const { field_id, series } of inTurn(wanted))
    try {
      entries.push(await issueNumber(c, series, { ...about, field_id }))
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
    }
  return entries
}

/** Always in the same order: two who want the same series in another one would wait for each other. */
export const inTurn = <Wanted extends { series: string }>(wanted: Wanted[]) =>
  wanted.toSorted((one, other) => (one.series < other.series ? -1 : 1))
