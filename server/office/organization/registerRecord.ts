import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/office/functions.ts'
import type { NumberedKind } from '#common/office/numberedKinds.ts'
import { type ChosenSeries, issuedNumber, seriesIdsOf, seriesOf, toIssuedNumber } from '#common/office/registration.ts'
import { stale, wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { alreadyRegistered, seriesNotForField } from '#server/office/errors.ts'
import { numberedRecords } from '#server/office/organization/numberedRecords.ts'
import { inTurn } from '#server/office/shared/dueNumbers.ts'
import { issueNumber } from '#server/office/shared/issueNumber.ts'
import type { NumberField } from '#server/office/shared/numberedRecord.ts'
import { readRegistrationState } from '#server/office/shared/readRegistrationState.ts'

type Registering = InputOf<typeof functions.registerRecord>

const stateOf = async (record: RecordOf<NumberedKind>, entity: NumberedKind, c: Reading) =>
  readRegistrationState(record, entity, numberedRecords(entity), c)

export const readRegistration = async ({ entity, id }: InputOf<typeof functions.readRegistration>, c: Reading) =>
  stateOf(await c.get(entity, id), entity, c)

export async function registerRecord(input: Registering, c: Changing) {
  const { entity, id, expected_updated_at, metadata } = input
  const kind = numberedRecords(entity)
  // The record is held until its numbers are stored with it: who registers it at the same time finds them.
  const record = await kind.change(c, id, async record => {
    if (record.updated_date !== expected_updated_at) throw stale()
    const fields = await kind.readFields(record, c)
    const wanted = await findWanted(input, fields, c)
    const entries: RecordOf<'OfficialRegistration'>[] = []
    const values: Record<string, ChosenSeries> = {}
    for (const { series, field } of inTurn(wanted)) {
      const isEarly = field?.registration?.trigger === 'finalize' && !input.finalize && !kind.isFinal(record)
      if (isEarly) {
        values[field.id] = { series_id: series }
        continue
      }
      const entry = await issueNumber(c, series, { entity, record_id: id, field_id: field?.id, ...metadata })
      entries.push(entry)
      if (field) values[field.id] = toIssuedNumber(entry)
    }
    return kind.keep(record, entries, values)
  })
  return { record, ...(await stateOf(record, entity, c)) }
}

interface Wanted {
  series: string
  /** The field that then shows the number. */
  field?: NumberField
}

/** From which series the record gets numbers, and for which of its fields. */
async function findWanted(
  { entity, id, selections = {}, series_ids = [], finalize }: Registering,
  fields: NumberField[],
  c: Changing,
) {
  const wanted: Wanted[] = Object.entries(selections).map(([fieldId, series]) => {
    const field = fields.find(each => each.id === fieldId)
    if (!field) throw wrongInput('There is no such field.')
    if (issuedNumber(field.value)) throw alreadyRegistered()
    if (!seriesIdsOf(field.registration).includes(series)) throw seriesNotForField()
    return { series, field }
  })
  const waiting = () => fields.filter(field => !issuedNumber(field.value) && !wanted.some(each => each.field === field))
  if (finalize)
    for (const field of waiting()) {
      const series = seriesOf(field.registration, field.value)
      if (series) wanted.push({ series, field })
    }
  if (!series_ids.length) return wanted
  const earlier = await c.asSystem.list('OfficialRegistration', { query: { record_id: id, entity } })
  if (earlier.some(({ seriesId }) => series_ids.includes(seriesId))) throw alreadyRegistered()
  for (const series of new Set(series_ids)) {
    if (wanted.some(each => each.series === series)) continue
    const field = waiting().find(
      ({ registration }) => registration?.trigger !== 'finalize' && seriesIdsOf(registration).includes(series),
    )
    wanted.push({ series, field })
  }
  return wanted
}

export async function correctRecord(
  { entity, id, revision, reason }: InputOf<typeof functions.correctRecord>,
  c: Changing,
) {
  const correct = numberedRecords(entity).correct
  if (!correct) throw wrongInput('These are changed, not corrected.')
  return { entity, id: (await correct(c, id, { revision, reason })).id }
}
