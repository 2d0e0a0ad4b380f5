import type { Patch, RecordOf } from '#common/core/records.ts'
import { fieldValueOf, resolveVisibleCustomFields } from '#common/fields/customFields.ts'
import {
  chosenSeries,
  issuedNumber,
  type RegistrationSettings,
  seriesOf,
  toIssuedNumber,
} from '#common/office/registration.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { contextOfTask } from '#server/fields/shared/findTaskFields.ts'
import { hasNumberFields } from '#server/office/queries.ts'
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
  const numbers = await issueDue(c, { ...task, ...patch, custom_fields_values } as Task, 'finalize')
  if (!Object.keys(numbers).length) return patch
  return { ...patch, custom_fields_values: { ...custom_fields_values, ...numbers } }
}

/** For each field of the task whose series is known, the number that is due now. */
async function issueDue(c: Changing, task: Task, trigger: NonNullable<RegistrationSettings['trigger']>) {
  const numbers: Values = {}
  if (!(await hasNumberFields(c.queries, c.caller.workspace))) return numbers
  const known = await c.asSystem.list('CustomField', { query: { field_type: 'registration_number' }, limit: 10_000 })
  const fields = resolveVisibleCustomFields(known, await contextOfTask(c.asSystem, task))
  const due = fields.flatMap(field => {
    const value = fieldValueOf(task, field)
    const { mode = 'fixed', trigger: due = 'create' } = field.registration ?? {}
    // Where people choose the series, even the only one, they may also leave that for later.
    const series = mode === 'fixed' || chosenSeries(value) ? seriesOf(field.registration, value) : undefined
    return due === trigger && !issuedNumber(value) && series ? [{ field_id: field.id, series }] : []
  })
  for (const entry of await issueForFields(c, { entity: 'Task', record_id: task.id }, due)) {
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
