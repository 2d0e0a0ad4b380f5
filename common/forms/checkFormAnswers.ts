import { isRealDay } from '#common/core/days.ts'
import { isRecord } from '#common/core/isRecord.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'
import { parseSignature } from '#common/fields/fieldValues.ts'
import {
  FORM_CURRENCIES,
  FORM_LOCATION_TITLES,
  type FormAnswers,
  isFormAnswerBlank,
  isFormFieldAnswerEmpty,
  unwrapFormAnswer,
} from '#common/forms/answers.ts'
import {
  type FormElement,
  type FormFieldType,
  type FormSchema,
  formSchemaElements,
  isLayoutField,
} from '#common/forms/schema.ts'
import { missingRequiredFormFields, visibleFormFields } from '#common/forms/visibleFormFields.ts'
import { chosenSeries } from '#common/office/registration.ts'
import { isEmailAddress } from '#common/people/memberEmails.ts'

/** What can be wrong with an answer. */
export type FormProblem =
  | 'missing'
  | 'email'
  | 'phone'
  | 'url'
  | 'number'
  | 'day'
  | 'time'
  | 'order'
  | 'option'
  | 'unreadable'

class Wrong {
  readonly problem: FormProblem
  constructor(problem: FormProblem) {
    this.problem = problem
  }
}
const wrong = (problem: FormProblem) => new Wrong(problem)

const text = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : wrong('unreadable')

/** A text of a form that has to look in some way. */
const textThat =
  (problem: FormProblem, fits: (text: string) => boolean) =>
  (value: unknown): unknown => {
    const said = text(value)
    if (said instanceof Wrong) return said
    return fits(said.trim()) ? said.trim() : wrong(problem)
  }

function number(value: unknown) {
  const said = typeof value === 'string' ? Number(toLatinDigits(value).trim() || NaN) : value
  return typeof said === 'number' && Number.isFinite(said) ? said : wrong('number')
}

const day = textThat('day', isRealDay)
const time = textThat('time', said => /^([01]\d|2[0-3]):[0-5]\d$/.test(said))

const option = (value: unknown, { options = [] }: FormElement) => {
  const said = text(value)
  return said instanceof Wrong || options.includes(said) ? said : wrong('option')
}
function chosen(value: unknown, element: FormElement) {
  if (!Array.isArray(value)) return wrong('unreadable')
  const all = [...new Set(value)]
  return all.find(each => option(each, element) instanceof Wrong) === undefined ? all : wrong('option')
}

/** Those of some fields that hold a text, or what `type` says. */
const pick = (from: Record<string, unknown>, fields: readonly string[], type = 'string') =>
  Object.fromEntries(fields.flatMap(field => (typeof from[field] === type ? [[field, from[field]]] : [])))

const each = (read: (item: Record<string, unknown>) => object | undefined) => (value: unknown) => {
  const items = Array.isArray(value) ? value.map(item => isRecord(item) && read(item)) : [false]
  return items.every(Boolean) ? items : wrong('unreadable')
}
const fileFields = ['id', 'file_url', 'file_name', 'file_type']
const personFields = ['id', 'email', 'name', 'full_name', 'display_name', 'avatar_url', 'firstName', 'lastName']

const rangeOf = { date: day, time, number }

/** Only what an answer of the kind consists of comes through, so that nobody can send the number or the signer along. */
const readers: { [Type in FormFieldType]?: (value: unknown, element: FormElement) => unknown } = {
  TEXT: text,
  TEXTAREA: text,
  NUMBER: number,
  EMAIL: textThat('email', isEmailAddress),
  PHONE: textThat('phone', said => /^\+?[\d\s().\-/]{3,30}$/.test(toLatinDigits(said))),
  URL: textThat('url', said => /^(https?:\/\/)?[^\s/:@]+\.[^\s/:@.]+(:\d+)?([/?#]\S*)?$/i.test(said)),
  DATE: day,
  TIME(value, { timezone }) {
    const said = isRecord(value) ? value : { time: value }
    const at = time(said.time)
    return at instanceof Wrong
      ? at
      : { time: at, timezone: typeof said.timezone === 'string' ? said.timezone : timezone }
  },
  RANGE(value, { rangeMode: mode = 'date' }) {
    if (!isRecord(value)) return wrong('unreadable')
    const [from, to] = [value.from, value.to].map(end => (end === '' || end == null ? '' : rangeOf[mode](end)))
    const problem = [from, to].find(end => end instanceof Wrong)
    if (problem) return problem
    const isTurned = from !== '' && to !== '' && (from as string) > (to as string) && mode !== 'time' // a night ends on the next day
    return isTurned ? wrong('order') : { mode, from, to }
  },
  DROPDOWN: option,
  RADIO: option,
  MULTISELECT: chosen,
  CHECKBOX_GROUP: chosen,
  CHECKBOX: value => (typeof value === 'boolean' ? value : wrong('unreadable')),
  MONEY(value) {
    if (!isRecord(value)) return wrong('unreadable')
    const amount = number(value.amount)
    const currency = FORM_CURRENCIES.find(code => code === value.currency) ?? wrong('option')
    return [amount, currency].find(part => part instanceof Wrong) ?? { amount, currency }
  },
  FILE: each(file =>
    /^(https?:\/)?\/[^/]/.test(String(file.file_url))
      ? { ...pick(file, fileFields), ...pick(file, ['size', 'width', 'height'], 'number') }
      : undefined,
  ),
  SIGNATURE(value) {
    const given = isRecord(value) ? pick(value, ['type', 'imageDataUrl', 'typedName']) : value
    const { type, imageDataUrl = '', typedName = '' } = parseSignature(given)
    const [image, name] = [imageDataUrl, typedName.trim().slice(0, 200)]
    return image || name
      ? { type, ...(image && { imageDataUrl }), ...(name && { typedName: name }) }
      : wrong('unreadable')
  },
  RATING(value) {
    const stars = number(value)
    return stars instanceof Wrong || (Number.isInteger(stars) && stars >= 0 && stars <= 5) ? stars : wrong('number')
  },
  LOCATION(value) {
    const place = isRecord(value) ? value : { address: value }
    const address = text(place.address ?? '')
    if (address instanceof Wrong) return address
    const title = FORM_LOCATION_TITLES.find(each => each === place.title) ?? ''
    return { ...pick(place, ['sourceUrl', 'name']), ...pick(place, ['lat', 'lng'], 'number'), title, address }
  },
  PEOPLE: each(person => ({ ...pick(person, personFields), ...(person.external === true && { external: true }) })),
  TASK(value) {
    const id = isRecord(value) ? value.id : value
    return typeof id === 'string'
      ? { id, ...pick(Object(value) as Record<string, unknown>, ['title']) }
      : wrong('unreadable')
  },
  REGISTRATION_NUMBER(value) {
    const series_id = chosenSeries(value)
    return series_id ? { series_id } : wrong('unreadable')
  },
}

/** One answer as it is stored, or what is wrong with it. Nothing comes of an empty one. */
export function checkFormAnswer(element: FormElement, value: unknown): { answer?: unknown; problem?: FormProblem } {
  const given = unwrapFormAnswer(value)
  // Half a range and a place without an address are no answer, but nothing of what somebody has said gets lost.
  const isKept = element.type === 'RANGE' || element.type === 'LOCATION'
  if (isKept ? isFormAnswerBlank(given) : isFormFieldAnswerEmpty(given, element.type)) return {}
  const answer = readers[element.type]?.(given, element)
  return answer instanceof Wrong ? { problem: answer.problem } : { answer }
}

/**
 * Goes through the answers of whoever sends a form, on their device and again on the server. `answers` holds what is sound, and
 * nothing that the form does not ask for; `problems` says what is wrong, by the id of the element and in their order.
 */
export function checkFormAnswers(schema: FormSchema, answers: FormAnswers) {
  const seen = visibleFormFields(schema, answers)
  const visible = new Set(seen)
  const missing = new Set(missingRequiredFormFields(schema, answers, seen))
  // What they show or hide goes by these, also while they are hidden themselves.
  const sources = new Set(schema.settings.workflow?.conditionalRules?.map(({ sourceFieldId }) => sourceFieldId))
  const sound: FormAnswers = {}
  const problems: Record<string, FormProblem> = {}
  for (const element of formSchemaElements(schema)) {
    if (isLayoutField(element.type)) continue
    const { answer, problem } = checkFormAnswer(element, answers[element.id])
    if (answer !== undefined && (visible.has(element) || sources.has(element.id))) sound[element.id] = answer
    if (missing.has(element)) problems[element.id] = 'missing'
    else if (problem && visible.has(element)) problems[element.id] = problem
  }
  return { answers: sound, problems }
}
