import { groupBy } from '#common/core/groupBy.ts'
import { type FormAnswers, isFormAnswerBlank, isFormFieldAnswerEmpty, isRecord } from '#common/forms/answers.ts'
import { type FormConditionalRule, type FormSchema, formSchemaElements, isLayoutField } from '#common/forms/schema.ts'

function plain(value: unknown) {
  const text = typeof value === 'object' && value ? JSON.stringify(value) : String((value as string | null) ?? '')
  return text.trim().toLowerCase()
}

/** An answer as a rule compares it: several choices as several texts. */
function comparable(answer: unknown): string[] {
  if (Array.isArray(answer)) return answer.map(plain)
  if (!isRecord(answer)) return [plain(answer)]
  const said = [answer.value, answer.label, answer.email, answer.name].find(each => each !== undefined && each !== null)
  return [said === undefined ? JSON.stringify(answer).toLowerCase() : plain(said)]
}

export function formConditionHolds({ sourceFieldId, operator, value }: FormConditionalRule, answers: FormAnswers) {
  const answer = answers[sourceFieldId]
  const wanted = plain(value)
  const texts = comparable(answer)
  const number = Number(texts.join(', '))
  switch (operator?.toLowerCase()) {
    case 'not_equals':
      return !texts.includes(wanted)
    case 'contains':
      return texts.some(text => text.includes(wanted))
    case 'not_contains':
      return !texts.some(text => text.includes(wanted))
    case 'is_empty':
      return isFormAnswerBlank(answer)
    case 'not_empty':
      return !isFormAnswerBlank(answer)
    case 'greater_than':
      return number > Number(wanted)
    case 'less_than':
      return number < Number(wanted)
    default:
      return texts.includes(wanted)
  }
}

/** The elements that people see with these answers. A rule that hides one wins over those that show it. */
export function visibleFormFields(schema: FormSchema | null | undefined, answers: FormAnswers) {
  const rules = schema?.settings.workflow?.conditionalRules
  if (!rules?.length) return formSchemaElements(schema)
  const rulesOf = groupBy(rules, rule => rule.targetFieldId)
  return formSchemaElements(schema).filter(({ id }) =>
    (rulesOf.get(id) ?? []).every(rule => {
      const { action = 'show' } = rule
      if (action === 'hide') return !formConditionHolds(rule, answers)
      return action !== 'show' || formConditionHolds(rule, answers)
    }),
  )
}

/** What whoever sends the form still has to answer. Others fill in what is assigned to them. */
export const missingRequiredFormFields = (schema: FormSchema | null | undefined, answers: FormAnswers) =>
  visibleFormFields(schema, answers).filter(
    ({ id, type, required, assigneeEmail, assigned_internally }) =>
      required &&
      !isLayoutField(type) &&
      type !== 'REGISTRATION_NUMBER' &&
      !assigneeEmail &&
      !assigned_internally &&
      isFormFieldAnswerEmpty(answers[id], type),
  )
