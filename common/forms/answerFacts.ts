import { comparisons, yesNo } from '#common/automations/catalogue/comparisons.ts'
import type { RuleFact } from '#common/automations/catalogue/featureRules.ts'
import type { Fact, Held } from '#common/automations/model/facts.ts'
import type { Words } from '#common/core/text/words.ts'
import { isFormFieldAnswerEmpty, unwrapFormAnswer } from '#common/forms/answers.ts'
import {
  type FormElement,
  type FormFieldType,
  type FormSchema,
  formSchemaElements,
  isLayoutField,
} from '#common/forms/schema.ts'

const { equal, filled, partly, text, number, day, id } = comparisons
type Way = Pick<RuleFact, 'operators' | 'kind' | 'isMoney'>

const written: Way = { operators: text }
const counted: Way = { operators: [...number, ...filled], kind: 'number' }
const one: Way = { operators: id }
const many: Way = { operators: [...partly, ...filled] }

/** Of all others people can only ask whether there is something. */
const ways: { [Type in FormFieldType]?: Way } = {
  TEXT: written,
  TEXTAREA: written,
  EMAIL: written,
  PHONE: written,
  URL: written,
  REGISTRATION_NUMBER: written,
  NUMBER: counted,
  MONEY: { ...counted, isMoney: true },
  RATING: counted,
  DATE: { operators: day, kind: 'day' },
  DROPDOWN: one,
  RADIO: one,
  MULTISELECT: many,
  CHECKBOX_GROUP: many,
  CHECKBOX: yesNo,
  PEOPLE: { operators: [...equal, 'is_me', ...filled], kind: 'person' },
}

/** In all of these ways some answer is compared. */
export const answerOperators = [...new Set([...filled, ...Object.values(ways).flatMap(({ operators }) => operators)])]

/** What conditions call the answers to a form: `form.own_<form>/<field>`. */
export const ANSWER_FACT = 'form.own_'

/** The fields of a form of which conditions can ask, each as they call it. */
export const answerFactsOf = (form: string, schema: Pick<FormSchema, 'pages'>) =>
  formSchemaElements(schema).flatMap(({ id, type, label, options }) => {
    if (isLayoutField(type)) return []
    const values = options?.length && Object.fromEntries(options.map(each => [each, [each, each, each] as Words]))
    return [
      { value: `${ANSWER_FACT}${form}/${id}`, label, operators: filled, ...ways[type], ...(values && { values }) },
    ]
  })

/** An answer as conditions compare it. */
export const answerFact = ({ type }: Pick<FormElement, 'type'>, answer: unknown): Fact => ({
  is: held(type, answer),
  ...(type === 'MONEY' && { currency: (unwrapFormAnswer(answer) as Pick<Fact, 'currency'> | undefined)?.currency }),
})

function held(type: FormFieldType, answer: unknown): Held {
  const value = unwrapFormAnswer(answer)
  // Who has not touched a box has not ticked it.
  if (type === 'CHECKBOX') return String(value === true)
  if (isFormFieldAnswerEmpty(answer, type)) return null
  if (type === 'MONEY') return (value as { amount: string | number }).amount
  if (type === 'PEOPLE') return (value as { email?: string }[]).map(({ email }) => email)
  return ways[type] ? (value as Held) : 'set'
}
