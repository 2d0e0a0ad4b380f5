import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FormFields } from '#client/forms/shared/FormFields.tsx'
import { FormRuntimeField } from '#client/forms/shared/FormRuntimeField.tsx'
import { formSchemaElements } from '#common/forms/schema.ts'
import { buildStarterSchema } from '#common/forms/starters.ts'
import type { TemplateItem } from '#common/templates/catalogue.ts'

const nobodyAnswers = () => {}

/** The form that comes of a template, as people will fill it in. It is a picture, and belongs into a `NativePreviewFrame`. */
export default function FormSheet({ item }: { item: TemplateItem }) {
  const { language } = useLanguage()
  const [schema] = useState(() => buildStarterSchema(item.id, language))
  return (
    <FormFields>
      {formSchemaElements(schema).map(field => (
        <FormRuntimeField key={field.id} field={field} value={undefined} onChange={nobodyAnswers} />
      ))}
    </FormFields>
  )
}
