import type { RecordOf } from '#common/core/records.ts'
import { checkFormAnswers } from '#common/forms/checkFormAnswers.ts'
import { type FormSchema, formSchemaElements } from '#common/forms/schema.ts'
import type { FormSubmissionContext, FormSubmissionRequest } from '#common/forms/submissions/functions.ts'
import type { Changing, Reading, Writes } from '#server/core/feature.ts'
import { answersRefused, formClosed } from '#server/forms/errors.ts'
import { type Signer, signAnswers } from '#server/forms/workflow/assignments.ts'
import { callerName } from '#server/forms/workflow/tell.ts'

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
  const sender = { name: await callerName(c), email: c.caller.email }
  return storeResponse(c.asSystem, { form, version, answers, sender })
}

interface Sent {
  form: RecordOf<'Form'>
  version: Pick<RecordOf<'FormVersion'>, 'id' | 'schema_json'>
  answers: FormSubmissionRequest['answers']
  /** Without an address if nobody knows them. */
  sender: Signer
}

export async function storeResponse(records: Writes, { form, version, answers, sender }: Sent) {
  const { id } = await records.create('FormResponse', {
    form_id: form.id,
    version_id: version.id,
    submitted_data: soundAnswers(version.schema_json, answers, sender),
    submitted_by: sender.email || null,
    content_revision: 1,
    manager_email: form.created_by,
    reader_emails: [],
  })
  return { id }
}

/** What comes from outside is judged again, by the version that it answers. Nobody answers or signs in place of others. */
function soundAnswers(schema: FormSchema, given: FormSubmissionRequest['answers'], sender: Signer) {
  const elements = formSchemaElements(schema)
  const own = elements.filter(
    ({ assigneeEmail, assigned_internally }) =>
      !assigned_internally && (!assigneeEmail || assigneeEmail === sender.email),
  )
  const { answers, problems } = checkFormAnswers(
    schema,
    Object.fromEntries(own.flatMap(({ id }) => (Object.hasOwn(given, id) ? [[id, given[id]]] : []))),
  )
  const wrong = elements.filter(({ id }) => problems[id])
  if (wrong.length) throw answersRefused(wrong.map(({ label }) => label).join(', '))
  const signatures = elements.filter(({ type }) => type === 'SIGNATURE').map(({ id }) => id)
  return signAnswers(answers, {}, signatures, sender)
}
