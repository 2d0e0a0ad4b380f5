import type { Language } from '#common/core/text/language.ts'
import type { FormAnswers } from '#common/forms/answers.ts'
import { formatFormAnswer } from '#common/forms/formatFormAnswer.ts'
import { localizedSchemaText } from '#common/forms/formElements.ts'
import { type FormSchema, formSchemaElements, isLayoutField } from '#common/forms/schema.ts'

/** What somebody has answered, one line for each question. */
export const describeFormAnswers = (schema: FormSchema, answers: FormAnswers, language: Language) =>
  formSchemaElements(schema)
    .filter(({ type }) => !isLayoutField(type))
    .map(field => {
      const label = localizedSchemaText(field, 'label', language, field.type)
      return `- ${label}: ${formatFormAnswer(answers[field.id], field.type, language)}`
    })
