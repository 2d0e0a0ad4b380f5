import type { RecordOf } from '#common/core/records.ts'
import { checkFormAnswers } from '#common/forms/checkFormAnswers.ts'
import { formSchemaElements } from '#common/forms/schema.ts'
import type { FormSubmissionContext, FormSubmissionRequest } from '#common/forms/submissions/functions.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { answersRefused, formClosed } from '#server/forms/errors.ts'

/** The form as people fill it in now. */
async function openForm(formId: string, c: Pick<Reading, 'get'>) {
  const form = await c.get('Form', formId)
  if (form.is_archived || !form.current_version_id) throw formClosed()
  return { form, version_id: form.current_version_id }
}

export async function getFormForSubmission({ formId }: { formId: string }, c: Reading): Promise<FormSubmissionContext> {
  const { form, version_id } = await openForm(formId, c)
  const { id, name, workspace_id } = form
  return { form: { id, name, workspace_id }, version: await c.get('FormVersion', version_id) }
}

/** Whoever has begun before the form changed may send what they have filled in. */
export async function submitFormResponse({ formId, versionId, answers }: FormSubmissionRequest, c: Changing) {
  const { form } = await openForm(formId, c)
  const version = await c.get('FormVersion', versionId)
  if (version.form_id !== formId) throw formClosed()
  const { id } = await c.asSystem.create('FormResponse', {
    form_id: formId,
    version_id: versionId,
    submitted_data: soundAnswers(version, answers),
    submitted_by: c.caller.email,
    content_revision: 1,
    manager_email: form.created_by,
    reader_emails: [],
  })
  return { id }
}

/** What comes from outside is judged again, by the version that it answers. */
export function soundAnswers({ schema_json }: RecordOf<'FormVersion'>, given: FormSubmissionRequest['answers']) {
  const { answers, problems } = checkFormAnswers(schema_json, given)
  const wrong = formSchemaElements(schema_json).filter(({ id }) => problems[id])
  if (wrong.length) throw answersRefused(wrong.map(({ label }) => label).join(', '))
  return answers
}
