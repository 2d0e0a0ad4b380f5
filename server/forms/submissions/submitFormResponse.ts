import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { checkFormAnswers } from '#common/forms/checkFormAnswers.ts'
import { readDue } from '#common/forms/payments.ts'
import { type FormSchema, formSchemaElements } from '#common/forms/schema.ts'
import type {
  FormSubmissionContext,
  FormSubmissionRequest,
  getFormForSubmission as GetFormForSubmission,
  SentResponse,
  submitFormResponse as SubmitFormResponse,
} from '#common/forms/submissions/functions.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { answersRefused, priceChanged } from '#server/forms/errors.ts'
import { openRequests } from '#server/forms/shared/endRequests.ts'
import { formClosed } from '#server/forms/shared/errors.ts'
import { askForPayment } from '#server/forms/shared/payments.ts'
import { checkAtWork } from '#server/forms/shared/restingForms.ts'
import { type Signer, signAnswers } from '#server/forms/workflow/assignments.ts'
import { alreadyDone } from '#server/forms/workflow/errors.ts'
import { issueDueNumbers, withOpenSeries } from '#server/forms/workflow/officialNumbers.ts'
import { findStandIn } from '#server/forms/workflow/standIn.ts'
import { startWorkflow } from '#server/forms/workflow/startWorkflow.ts'
import { callerName } from '#server/forms/workflow/tell.ts'
import { withExcerpt } from '#server/forms/workflow/withExcerpt.ts'

/** The form as people fill it in now. Whoever was asked for it need not reach the place in which it lies. */
async function openForm({ formId, assignmentId }: InputOf<typeof GetFormForSubmission>, c: Reading) {
  const asked = assignmentId ? await c.get('FormAssignment', assignmentId) : undefined
  if (asked && (asked.assignment_type !== 'FORM' || asked.assignee_email !== c.caller.email)) throw notFound()
  if (asked && asked.status !== 'PENDING') throw alreadyDone()
  const records = asked ? c.asSystem : c
  const form = await records.get('Form', asked?.form_id ?? formId ?? '')
  if (form.is_archived || !form.current_version_id) throw formClosed()
  if (!asked) await checkAtWork(c.queries, c.caller.workspace, form.id)
  return { form, records, version_id: form.current_version_id }
}

export async function getFormForSubmission(
  input: InputOf<typeof GetFormForSubmission>,
  c: Reading,
): Promise<FormSubmissionContext> {
  const { form, records, version_id } = await openForm(input, c)
  const { id, name, workspace_id } = form
  const version = await records.get('FormVersion', version_id)
  const schema_json = await withOpenSeries(c, version.schema_json)
  const query = { ...openRequests(id), assignee_email: c.caller.email }
  const requests = input.assignmentId
    ? []
    : await c.asSystem.list('FormAssignment', { query, sort: 'created_date', limit: 100 })
  return {
    form: { id, name, workspace_id },
    version: { ...version, schema_json },
    ...(requests.length > 1 && {
      requests: requests.map(({ id, instruction, created_date }) => ({ id, instruction, created_date })),
    }),
  }
}

/** Whoever has begun before the form changed may send what they have filled in. */
export async function submitFormResponse(input: InputOf<typeof SubmitFormResponse>, c: Changing) {
  const { form, records } = await openForm(input, c)
  const version = await records.get('FormVersion', input.versionId)
  if (version.form_id !== form.id) throw formClosed()
  const sender = { name: await callerName(c), email: c.caller.email }
  const { answers, assignmentId: asked } = input
  return storeResponse(c, { form, version, schema: version.schema_json, answers, sender, asked })
}

interface Sent {
  form: RecordOf<'Form'>
  version: RecordOf<'FormVersion'>
  /** As much of the version as the sender has seen. */
  schema: FormSchema
  answers: FormSubmissionRequest['answers']
  /** Without an address if nobody knows them. */
  sender: Signer
  /** The `FormAssignment` that asks for it. Without it, this is the first that asks them for this form. */
  asked?: string
  /** They were sent this very version: what it costs holds, also if the form has changed since. */
  isOffered?: boolean
}

export async function storeResponse(
  c: Changing,
  { form, version, schema, answers, sender, asked, isOffered }: Sent,
): Promise<SentResponse> {
  const given = withExcerpt(formSchemaElements(schema), soundAnswers(schema, answers, sender))
  const { rials: amount } = readDue(version.schema_json, given.submitted_data)
  // Senders say themselves which version they have answered: an earlier one may have cost less, or have needed nobody's approval.
  const { current_version_id: newest } = form
  const isNewest = !newest || newest === version.id
  const { schema_json: present } = isNewest ? version : await c.asSystem.get('FormVersion', newest)
  if (!isOffered && readDue(present, given.submitted_data).rials !== amount) throw priceChanged()
  const response = await c.asSystem.create('FormResponse', {
    form_id: form.id,
    version_id: version.id,
    ...given,
    submitted_by: sender.email || null,
    ...(sender.email && { sender_name: sender.name.slice(0, 500) }),
    content_revision: 1,
    manager_email: await findStandIn(c, form.created_by),
    reader_emails: sender.email ? [sender.email] : [],
  })
  const { approvers } = present.settings.workflow ?? {}
  await startWorkflow(c, response, form, withApprovers(version.schema_json, approvers), asked)
  const checkout_url = amount && (await askForPayment(c, { response, label: form.name, amount }))
  // Comes last: until all of this is stored, others wait who want a number of the same series.
  const numbers = await issueDueNumbers(c, response, schema, 'create')
  return { id: response.id, numbers, ...(checkout_url && { checkout_url }) }
}

const withApprovers = ({ settings, ...schema }: FormSchema, approvers?: string[]): FormSchema => ({
  ...schema,
  settings: { ...settings, workflow: { ...settings.workflow, approvers } },
})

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
  const { unpayable } = readDue(schema, answers)
  const wrong = elements.filter(element => problems[element.id] || element === unpayable)
  if (wrong.length) throw answersRefused(wrong.map(({ label }) => label).join(', '))
  const signatures = elements.filter(({ type }) => type === 'SIGNATURE').map(({ id }) => id)
  return signAnswers(answers, {}, signatures, sender)
}
