import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FormFields } from '#client/forms/shared/FormFields.tsx'
import { FormRuntimeField } from '#client/forms/shared/FormRuntimeField.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import type { FormAnswers } from '#common/forms/answers.ts'
import { checkFormAnswers } from '#common/forms/checkFormAnswers.ts'
import { createFormElement, defaultFieldWidth } from '#common/forms/formElements.ts'
import { newFormSchema } from '#common/forms/normalizeFormSchema.ts'
import { FORM_FIELD_TYPES, formSchemaElements } from '#common/forms/schema.ts'

const files = { key: 'kit', target: { purpose: 'form_answer' } } as const
const words = (type: string) => type[0] + type.slice(1).toLowerCase().replaceAll('_', ' ')

/** One field of every kind, to fill in, with what is wrong, and to read. */
export default function Fields() {
  const { language } = useLanguage()
  const [schema] = useState(() =>
    newFormSchema(
      'Charter a boat',
      FORM_FIELD_TYPES.filter(type => type !== 'TITLE').map(type => ({
        ...createFormElement(type, words(type)),
        id: type,
        required: true,
        width: defaultFieldWidth(type),
      })),
      language,
    ),
  )
  const [answers, setAnswers] = useState<FormAnswers>({})
  const [mode, setMode] = useState<'fill' | 'check' | 'read'>('fill')
  const { problems } = checkFormAnswers(schema, answers)
  return (
    <div className="grid gap-lg">
      <SegmentedControl
        size="sm"
        ariaLabel="Fields"
        value={mode}
        onValueChange={setMode}
        options={[
          { value: 'fill', label: 'Fill in' },
          { value: 'check', label: 'Check' },
          { value: 'read', label: 'Read' },
        ]}
      />
      <FormFields>
        {formSchemaElements(schema).map(field => (
          <FormRuntimeField
            key={field.id}
            field={field}
            value={answers[field.id]}
            onChange={answer => setAnswers(all => ({ ...all, [field.id]: answer }))}
            files={files}
            readOnly={mode === 'read'}
            problem={mode === 'check' ? problems[field.id] : undefined}
          />
        ))}
      </FormFields>
    </div>
  )
}
