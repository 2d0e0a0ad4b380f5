import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import { type FormAnswers, isRecord } from '#common/forms/answers.ts'
import type * as functions from '#common/forms/output/functions.ts'
import { formSchemaElements, isLayoutField } from '#common/forms/schema.ts'
import type { Reading } from '#server/core/feature.ts'

const pageSize = 100

/** Who reads a response learns the name of its form as well, wherever that lies. */
async function readFormNames(responses: { form_id: string }[], c: Reading) {
  const query = { id: [...new Set(responses.map(({ form_id }) => form_id))] }
  const forms = await c.asSystem.list('Form', { query, projection: 'row', limit: pageSize })
  const names = new Map(forms.map(({ id, name }) => [id, name]))
  return (id: string) => names.get(id) ?? ''
}

export async function getFormsInbox(
  { form_id, cursor }: InputOf<typeof functions.getFormsInbox>,
  c: Reading,
): Promise<AnswerOf<typeof functions.getFormsInbox>> {
  const query = form_id ? { form_id } : {}
  const { rows, next } = await c.page('FormResponse', { query, projection: 'row', limit: pageSize, after: cursor })
  const nameOf = await readFormNames(rows, c)
  const items = rows.map(({ id, form_id: form, submitted_by, created_date, correspondence, registration_refs }) => ({
    id,
    form_id: form,
    form_name: nameOf(form),
    subject: correspondence?.subject ?? '',
    submitted_by: submitted_by ?? null,
    created_date,
    registration_refs: registration_refs ?? [],
  }))
  return { items, cursor: next ?? '' }
}

const withoutPicture = (answer: unknown) => (isRecord(answer) ? { ...answer, imageDataUrl: undefined } : answer)
const withoutPictures = (answers: FormAnswers) =>
  Object.fromEntries(Object.entries(answers).map(([id, answer]) => [id, withoutPicture(answer)]))

export async function getFormAnswers(
  { form_id, cursor }: InputOf<typeof functions.getFormAnswers>,
  c: Reading,
): Promise<AnswerOf<typeof functions.getFormAnswers>> {
  const query = form_id ? { form_id } : {}
  const { rows, next } = await c.page('FormResponse', { query, limit: pageSize, after: cursor })
  const ids = [...new Set(rows.map(({ version_id }) => version_id))]
  const [nameOf, versions] = await Promise.all([
    readFormNames(rows, c),
    c.asSystem.list('FormVersion', { query: { id: ids }, limit: pageSize }),
  ])
  const fields = versions.map(({ id, schema_json }) => [
    id,
    formSchemaElements(schema_json)
      .filter(({ type }) => !isLayoutField(type))
      .map(({ id: field, type, label }) => ({ id: field, type, label })),
  ])
  const items = rows.map(({ id, form_id: form, version_id, submitted_by, created_date, submitted_data }) => ({
    id,
    form_id: form,
    form_name: nameOf(form),
    version_id,
    submitted_by: submitted_by ?? null,
    created_date,
    submitted_data: withoutPictures(submitted_data),
  }))
  return { items, fields: Object.fromEntries(fields), cursor: next ?? '' }
}
