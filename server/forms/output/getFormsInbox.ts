import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { getFormsInbox as GetFormsInbox } from '#common/forms/output/functions.ts'
import type { Reading } from '#server/core/feature.ts'

const pageSize = 100

/** Who reads a response learns the name of its form as well, wherever that lies. */
export async function getFormsInbox(
  { form_id, cursor }: InputOf<typeof GetFormsInbox>,
  c: Reading,
): Promise<AnswerOf<typeof GetFormsInbox>> {
  const query = form_id ? { form_id } : {}
  const { rows, next } = await c.page('FormResponse', { query, projection: 'row', limit: pageSize, after: cursor })
  const ids = [...new Set(rows.map(row => row.form_id))]
  const forms = ids.length
    ? await c.asSystem.list('Form', { query: { id: ids }, projection: 'row', limit: pageSize })
    : []
  const nameOf = new Map(forms.map(({ id, name }) => [id, name]))
  const items = rows.map(({ id, form_id: form, submitted_by, created_date, correspondence, registration_refs }) => ({
    id,
    form_id: form,
    form_name: nameOf.get(form) ?? '',
    subject: correspondence?.subject ?? '',
    submitted_by: submitted_by ?? null,
    created_date,
    registration_refs: registration_refs ?? [],
  }))
  return { items, cursor: next ?? '' }
}
