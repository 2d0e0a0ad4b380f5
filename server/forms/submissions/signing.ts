import type { FormAnswers } from '#common/forms/answers.ts'
import { type FormSchema, formSchemaElements } from '#common/forms/schema.ts'
import type { SigningContext } from '#common/forms/submissions/functions.ts'
import type { CompletedField } from '#common/forms/workflow/functions.ts'
import { Answer } from '#server/core/door/answer.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { addressOf, findFile, grantFile } from '#server/core/files/files.ts'
import { isOpenedBy } from '#server/core/files/namedFiles.ts'
import { withoutMembers } from '#server/forms/submissions/withoutMembers.ts'
import { completeField } from '#server/forms/workflow/assignments.ts'
import { openSigningLink } from '#server/forms/workflow/signers.ts'
import { standIn } from '#server/forms/workflow/standIn.ts'

/** The whole response: nobody signs what they have not read. */
export async function getFormToSign({ token }: { token: string }, c: Reading): Promise<{ data: SigningContext }> {
  const { workspace, assignment, responseId } = await openSigningLink(c, token)
  const inside = c.systemIn(workspace)
  const { submitted_data, content_revision, version_id, correspondence, registration_refs } = await inside.get(
    'FormResponse',
    responseId,
  )
  const [form, version] = await Promise.all([
    inside.get('Form', assignment.form_id),
    inside.get('FormVersion', version_id),
  ])
  const { id, status, assignment_type, field_id } = assignment
  return {
    data: {
      form: { id: form.id, name: form.name },
      version: { id: version.id, schema_json: withoutMembers(version.schema_json) },
      assignment: { id, status, assignment_type, field_id },
      response: {
        id: responseId,
        submitted_data: withOpenFiles(version.schema_json, submitted_data, token),
        content_revision,
        correspondence,
        registration_refs,
      },
      already_submitted: status === 'COMPLETED',
    },
  }
}

/** Whoever has the link has no account that could open the files of the response: the link opens them. */
const withOpenFiles = (schema: FormSchema, answers: FormAnswers, token: string): FormAnswers => ({
  ...answers,
  ...Object.fromEntries(
    formSchemaElements(schema).flatMap(({ id, type }) => {
      if (type !== 'FILE' || !answers[id]) return []
      const path = `/api/forms-office/sign/${token}/files/`
      return [[id, JSON.parse(JSON.stringify(answers[id]).replaceAll(addressOf(''), path))]]
    }),
  ),
})

/** Leads to one of these files, as the browser asks for it, with a ticket for a few minutes. */
export async function openFileToSign({ token, key, ...asked }: { token: string; key: string }, c: Reading) {
  const { responseId } = await openSigningLink(c, token)
  const file = (await isOpenedBy(c.queries, responseId, key)) && (await findFile(c.queries, key))
  if (!file) throw notFound()
  const grant = grantFile(file)
  return new Answer({}, { location: `${addressOf(key)}?${String(new URLSearchParams({ ...asked, grant }))}` })
}

export async function signForm({ token, ...given }: CompletedField & { token: string }, c: Changing) {
  const { workspace, assignment } = await openSigningLink(c, token)
  const { id, assignee_name = '', assignee_email: email } = assignment
  await completeField(standIn(c, workspace), id, given, { name: assignee_name || email, email })
  return {}
}
