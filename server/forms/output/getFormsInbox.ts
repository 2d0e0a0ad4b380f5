import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import { isRecord } from '#common/core/isRecord.ts'
import { type FormAnswers } from '#common/forms/answers.ts'
import type * as functions from '#common/forms/output/functions.ts'
import { type FormSchema, formSchemaElements, isLayoutField } from '#common/forms/schema.ts'
import { visibleFormFields } from '#common/forms/visibleFormFields.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'
import { readStandings } from '#server/forms/output/readStandings.ts'
import { newestAnswers } from '#server/forms/shared/newestAnswers.ts'

const pageSize = 100
/** Nobody gets through more. */
const mostAwaited = 200

/** Who reads a response learns the name of its form as well, wherever that lies. */
async function readFormNames(responses: { form_id: string }[], c: Reading) {
  const query = { id: [...new Set(responses.map(({ form_id }) => form_id))] }
  const forms = await c.asSystem.list('Form', { query, projection: 'row', limit: 2 * mostAwaited })
  const names = new Map(forms.map(({ id, name }) => [id, name]))
  return (id: string) => names.get(id) ?? ''
}

type Sent = { submitted_by?: string | null }

/** What those are called who have sent them. */
async function readSenders(responses: Sent[], c: Reading) {
  const people = await findPeople(c.queries, [...new Set(responses.flatMap(({ submitted_by }) => submitted_by ?? []))])
  const names = new Map(people.map(({ email, full_name }) => [email, full_name]))
  return (response?: Sent) => names.get(response?.submitted_by ?? '') ?? ''
}

const searchOf = ({ form_id, from, until }: Omit<functions.ResponseSearch, 'workspace_id'>) => ({
  query: form_id ? { form_id } : {},
  where: from || until ? [{ field: 'created_date' as const, texts: [from ?? '', until ?? ''], isRange: true }] : [],
})

export async function getFormsInbox(
  { cursor, ...wanted }: InputOf<typeof functions.getFormsInbox>,
  c: Reading,
): Promise<AnswerOf<typeof functions.getFormsInbox>> {
  const search = searchOf(wanted)
  const [{ rows, next }, first] = await Promise.all([
    c.page('FormResponse', { ...search, projection: 'row', limit: pageSize, after: cursor }),
    cursor ? {} : beginInbox(search, c),
  ])
  const [nameOf, senderOf, standingOf] = await Promise.all([
    readFormNames(rows, c),
    readSenders(rows, c),
    readStandings(rows, c),
  ])
  const { email, isOwner } = c.caller
  const items = rows.map(response => ({
    id: response.id,
    form_id: response.form_id,
    form_name: nameOf(response.form_id),
    subject: response.correspondence?.subject ?? '',
    submitted_by: response.submitted_by ?? null,
    sender_name: senderOf(response),
    excerpt: response.excerpt ?? '',
    created_date: response.created_date,
    registration_refs: response.registration_refs ?? [],
    is_corrected: !!response.corrected_by,
    ...standingOf(response.id),
    can_manage: isOwner || response.manager_email === email,
  }))
  return { items, cursor: next ?? '', ...first }
}

async function beginInbox(search: ReturnType<typeof searchOf>, c: Reading) {
  const [counts, assignments] = await Promise.all([
    c.count('FormResponse', 'form_id', search),
    readAwaited(search.query, c),
  ])
  return { counts: { responses: Object.values(counts).reduce((sum, count) => sum + count, 0) }, assignments }
}

/** All that waits for the caller, the most urgent first. */
async function readAwaited({ form_id }: { form_id?: string }, c: Reading): Promise<functions.AwaitedFormWork[]> {
  const { email } = c.caller
  const [assignments, approvals] = await Promise.all([
    c.list('FormAssignment', { query: { assignee_email: email, status: 'PENDING' }, limit: mostAwaited }),
    c.list('FormApproval', { query: { reviewer_email: email, status: 'PENDING' }, limit: mostAwaited }),
  ])
  const ids = [...assignments, ...approvals].flatMap(({ response_id }) => response_id ?? [])
  const responses = ids.length
    ? await c.asSystem.list('FormResponse', {
        query: { id: [...new Set(ids)] },
        projection: 'row',
        limit: 2 * mostAwaited,
      })
    : []
  const named = new Map(responses.map(response => [response.id, response]))
  const [nameOf, senderOf] = await Promise.all([
    readFormNames([...assignments, ...responses], c),
    readSenders(responses, c),
  ])
  const about = (id: string, form: string, response_id?: string | null) => ({
    id,
    form_name: nameOf(form),
    subject: named.get(response_id ?? '')?.correspondence?.subject ?? '',
    submitted_by: named.get(response_id ?? '')?.submitted_by ?? null,
    sender_name: senderOf(named.get(response_id ?? '')),
    excerpt: named.get(response_id ?? '')?.excerpt ?? '',
    response_id: response_id ?? null,
  })
  const work = assignments
    .filter(each => !each.external_signer && (!form_id || each.form_id === form_id))
    .map(({ id, assignment_type: kind, due_at = null, ...each }) => ({
      ...about(id, each.form_id, each.response_id),
      ...(each.copy_scope === 'SUMMARY' && { response_id: null, excerpt: '' }),
      kind,
      field_label: each.field_label ?? '',
      instruction: each.instruction ?? '',
      due_at,
    }))
  const decisions = approvals.flatMap(({ id, response_id, title = '' }) => {
    const form = named.get(response_id ?? '')?.form_id
    if (!form || (form_id && form !== form_id)) return []
    return {
      ...about(id, form, response_id),
      kind: 'APPROVAL' as const,
      field_label: '',
      instruction: title,
      due_at: null,
    }
  })
  const urgency = ({ due_at }: functions.AwaitedFormWork) => (due_at ? Date.parse(due_at) : Infinity)
  return [...work, ...decisions].toSorted((one, other) => (urgency(one) < urgency(other) ? -1 : 1))
}

const withoutPicture = (answer: unknown) => (isRecord(answer) ? { ...answer, imageDataUrl: undefined } : answer)
const withoutPictures = (answers: FormAnswers) =>
  Object.fromEntries(Object.entries(answers).map(([id, answer]) => [id, withoutPicture(answer)]))

/** As people see them who open the response. */
function withoutHidden(schema: FormSchema | undefined, answers: FormAnswers) {
  const visible = visibleFormFields(schema, answers)
  const hidden = new Set(formSchemaElements(schema).flatMap(element => (visible.includes(element) ? [] : element.id)))
  return Object.fromEntries(Object.entries(answers).filter(([id]) => !hidden.has(id)))
}

export async function getFormAnswers(
  { cursor, ...wanted }: InputOf<typeof functions.getFormAnswers>,
  c: Reading,
): Promise<AnswerOf<typeof functions.getFormAnswers>> {
  const { query, where } = searchOf(wanted)
  const search = { query, where: [...where, newestAnswers], limit: pageSize, after: cursor }
  const { rows, next } = await c.page('FormResponse', search)
  const ids = [...new Set(rows.map(({ version_id }) => version_id))]
  const [nameOf, versions, standingOf] = await Promise.all([
    readFormNames(rows, c),
    c.asSystem.list('FormVersion', { query: { id: ids }, limit: pageSize }),
    readStandings(rows, c),
  ])
  const schemas = new Map(versions.map(({ id, schema_json }) => [id, schema_json]))
  const fields = versions.map(({ id, schema_json }) => [
    id,
    formSchemaElements(schema_json)
      .filter(({ type }) => !isLayoutField(type))
      .map(({ id: field, type, label }) => ({ id: field, type, label })),
  ])
  const items = rows.map(({ id, form_id: form, version_id, submitted_by, created_date, submitted_data, ...row }) => ({
    id,
    form_id: form,
    form_name: nameOf(form),
    version_id,
    submitted_by: submitted_by ?? null,
    created_date,
    registration_refs: row.registration_refs ?? [],
    submitted_data: withoutPictures(withoutHidden(schemas.get(version_id), submitted_data)),
    ...standingOf(id),
  }))
  return { items, fields: Object.fromEntries(fields), cursor: next ?? '' }
}
