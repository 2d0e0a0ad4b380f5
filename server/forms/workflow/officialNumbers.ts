import type { RecordOf } from '#common/core/records.ts'
import { type FormSchema, formSchemaElements } from '#common/forms/schema.ts'
import { visibleFormFields } from '#common/forms/visibleFormFields.ts'
import {
  type ChosenSeries,
  chosenSeries,
  issuedNumber,
  type OpenSeries,
  type RegistrationSettings,
  seriesIdsOf,
  toIssuedNumber,
} from '#common/office/registration.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { issueForFields } from '#server/office/shared/dueNumbers.ts'
import { readAvailability } from '#server/office/shared/readAvailability.ts'

type Response = RecordOf<'FormResponse'>

const isNumber = ({ type }: { type: string }) => type === 'REGISTRATION_NUMBER'

/** The fields of a response that hold an official number, or will. */
export const numberFieldsOf = (schema: FormSchema, answers: Response['submitted_data']) =>
  visibleFormFields(schema, answers)
    .filter(isNumber)
    .map(({ id, registration }) => ({ id, registration, value: answers[id] }))

/** Leaves of each official number those series from which the caller gets one by filling in the form. */
export async function withOpenSeries(c: Pick<Reading, 'caller' | 'asSystem'>, schema: FormSchema): Promise<FormSchema> {
  if (!formSchemaElements(schema).some(isNumber)) return schema
  const { series } = await readAvailability(c, 'FormResponse')
  return {
    ...schema,
    pages: schema.pages.map(page => ({
      ...page,
      elements: page.elements.map(element =>
        isNumber(element) ? { ...element, registration: onlyOpen(element.registration, series) } : element,
      ),
    })),
  }
}

function onlyOpen({ mode, trigger, ...allowed }: RegistrationSettings = {}, series: OpenSeries[]) {
  const ids = seriesIdsOf(allowed)
  const choices = series.filter(({ id }) => ids.includes(id)).map(({ id, name, prefix }) => ({ id, name, prefix }))
  return { mode, trigger, series_ids: choices.map(({ id }) => id), choices }
}

/** How a response keeps new numbers, and what its fields hold from now on. */
export const withNumbers = (
  { submitted_data, registration_refs = [] }: Response,
  entries: RecordOf<'OfficialRegistration'>[],
  values: Record<string, ChosenSeries>,
) => ({
  submitted_data: { ...submitted_data, ...values },
  registration_refs: [
    ...registration_refs,
    ...entries.map(({ id: issued_registration_id, number }) => ({ issued_registration_id, number })),
  ],
})

/**
 * Gives a response the numbers that are due, and answers them. Once it is final, these are all that have waited. What can not be
 * numbered now, whoever looks after the response registers later.
 */
export async function issueDueNumbers(
  c: Changing,
  response: Response,
  schema: FormSchema,
  trigger: NonNullable<RegistrationSettings['trigger']>,
) {
  const waiting = numberFieldsOf(schema, response.submitted_data).filter(
    ({ registration, value }) =>
      !issuedNumber(value) && (trigger === 'finalize' || registration?.trigger !== 'finalize'),
  )
  const due: { field_id: string; series: string }[] = []
  for (const { id: field_id, registration, value } of waiting) {
    const series = chosenSeries(value) ?? (await onlySeriesOf(c, registration))
    if (series && seriesIdsOf(registration).includes(series)) due.push({ field_id, series })
  }
  if (!due.length) return []
  const entries = await issueForFields(c, { entity: 'FormResponse', record_id: response.id }, due)
  if (entries.length) {
    const values = Object.fromEntries(entries.map(entry => [entry.field_id!, toIssuedNumber(entry)]))
    await c.asSystem.update('FormResponse', response.id, withNumbers(response, entries, values))
  }
  return entries.map(({ number }) => number)
}

/** Where people can choose among no others, they need not choose at all, unless they may do so later. */
async function onlySeriesOf(c: Changing, registration: RegistrationSettings = {}) {
  if (registration.mode === 'deferred') return
  const allowed = seriesIdsOf(registration)
  if (allowed.length < 2) return allowed[0]
  const { series_ids } = onlyOpen(registration, (await readAvailability(c, 'FormResponse')).series)
  return series_ids.length === 1 ? series_ids[0] : undefined
}
