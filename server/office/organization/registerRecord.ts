import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/office/functions.ts'
import { chosenSeries, issuedNumber, seriesIdsOf } from '#common/office/registration.ts'
import { taskCapabilities } from '#common/tasks/taskCapabilities.ts'
import { forbidden, stale, wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { readTaskFields } from '#server/fields/shared/readTaskFields.ts'
import { alreadyRegistered, seriesNotForField } from '#server/office/errors.ts'
import { issueNumber } from '#server/office/issueNumber.ts'
import { changeTask } from '#server/tasks/shared/changeTask.ts'
import { standingOn } from '#server/tasks/shared/standingOn.ts'

type Registering = InputOf<typeof functions.registerRecord>
type Task = RecordOf<'Task'>

async function registrationsOf({ entity, id }: Pick<Registering, 'entity' | 'id'>, c: Pick<Reading, 'asSystem'>) {
  const entries = await c.asSystem.list('OfficialRegistration', { query: { record_id: id, entity }, sort: 'issued_at' })
  return entries.map(({ seriesId, number, issued_at, field_id }) => ({ seriesId, number, issued_at, field_id }))
}

const answerFor = async (task: Task, input: Pick<Registering, 'entity' | 'id'>, c: Pick<Reading, 'asSystem'>) => ({
  registrations: await registrationsOf(input, c),
  record_updated_at: task.updated_date,
})

export const readRegistration = async (input: InputOf<typeof functions.readRegistration>, c: Reading) =>
  answerFor(await c.get(input.entity, input.id), input, c)

export async function registerRecord(input: Registering, c: Changing) {
  const standing = await standingOn(c, input.id)
  // The task is held until its numbers are stored with it: who registers it at the same time finds them.
  const record = await changeTask(c, input.id, async task => {
    if (!taskCapabilities(task, standing).canEditFieldValues) throw forbidden()
    if (task.updated_date !== input.expected_updated_at) throw stale()
    await numberRecord(input, c)
    const numbered = await numberFields(task, input, c)
    return Object.keys(numbered).length ? { custom_fields_values: { ...task.custom_fields_values, ...numbered } } : {}
  })
  return { record, ...(await answerFor(record, input, c)) }
}

/** Numbers for the record as a whole, one of each series. */
async function numberRecord({ entity, id, series_ids = [], metadata }: Registering, c: Changing) {
  const earlier = series_ids.length ? await registrationsOf({ entity, id }, c) : []
  if (earlier.some(({ seriesId }) => series_ids.includes(seriesId))) throw alreadyRegistered()
  // Always in the same order: two who want the same series in another one would wait for each other.
  for (const series of [...new Set(series_ids)].sort())
    await issueNumber(c, series, { entity, record_id: id, ...metadata })
}

/** What the fields hold for which somebody has chosen a series: the number, or the choice as long as it is too early. */
async function numberFields(task: Task, { entity, id, selections = {}, finalize }: Registering, c: Changing) {
  const values = task.custom_fields_values ?? {}
  const chosen = finalize
    ? Object.entries(values).flatMap(([field, value]) => {
        const series = !issuedNumber(value) && chosenSeries(value)
        return series ? [[field, series] as const] : []
      })
    : []
  const wanted = new Map([...chosen, ...Object.entries(selections)])
  if (!wanted.size) return {}
  const fields = (await readTaskFields({ task_id: id }, c)).filter(field => wanted.has(field.id))
  if (Object.keys(selections).some(id => !fields.some(field => field.id === id)))
    throw wrongInput('The task has no such field.')
  const numbered: Record<string, unknown> = {}
  for (const field of fields.toSorted((one, other) => (wanted.get(one.id)! < wanted.get(other.id)! ? -1 : 1))) {
    const series_id = wanted.get(field.id)!
    if (issuedNumber(values[field.id])) throw alreadyRegistered()
    if (field.field_type !== 'registration_number' || !seriesIdsOf(field.registration).includes(series_id))
      throw seriesNotForField()
    const isEarly = field.registration?.trigger === 'finalize' && !finalize && !task.is_completed
    numbered[field.id] = isEarly
      ? { series_id }
      : await issueNumber(c, series_id, { entity, record_id: id, field_id: field.id })
  }
  return numbered
}
