import type { AnswerOf } from '#common/core/functions.ts'
import { textIn } from '#common/forms/copy.ts'
import type { FormDraft, saveForm as SaveForm } from '#common/forms/definitions/functions.ts'
import { formTitleOf } from '#common/forms/normalizeFormSchema.ts'
import { formSchemaElements, isLayoutField } from '#common/forms/schema.ts'
import type { Changing } from '#server/core/feature.ts'

export async function saveForm(
  { formId, base, target_list_id, schema_json, template_type }: FormDraft,
  c: Changing,
): Promise<AnswerOf<typeof SaveForm>> {
  const { title, language = 'en' } = schema_json
  const name = formTitleOf(schema_json, language).trim() || title.trim() || textIn(language)('New Form')
  const fields = formSchemaElements(schema_json).filter(({ type }) => !isLayoutField(type))
  const description = schema_json.description?.trim()
  const draft = { name, description, field_count: fields.length, target_list_id, schema_json }
  return formId ? c.update('Form', formId, draft, base) : c.create('Form', { ...draft, template_type })
}
