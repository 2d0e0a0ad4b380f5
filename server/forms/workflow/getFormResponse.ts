import { hasPermission } from '#common/access/permissions.ts'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { formSchemaElements } from '#common/forms/schema.ts'
import type {
  getFormResponse as GetFormResponse,
  getFormWork as GetFormWork,
} from '#common/forms/workflow/functions.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'
import { numberedResponses } from '#server/forms/shared/numberedResponses.ts'
import { readPaymentRequest } from '#server/forms/shared/payments.ts'
import { findFinalSignatures, revisableFields } from '#server/forms/workflow/revisions.ts'
import { readRegistrationState } from '#server/office/shared/readRegistrationState.ts'

const all = { limit: 100_000 }

/** Somebody has made a task of it, which not everybody need see. */
const isMade = async ({ task_id }: RecordOf<'FormResponse'>, c: Reading) =>
  !!task_id && !!(await c.asSystem.list('Task', { query: { id: task_id }, limit: 1 })).length

type Named = Partial<
  Pick<RecordOf<'FormAssignment'>, 'assignee_email' | 'assigned_by_email' | 'delegated_for'> &
    Pick<RecordOf<'FormApproval'>, 'reviewer_email'> &
    Pick<RecordOf<'FormResponseRevision'>, 'actor_email'>
>

/** Guests know few people, but whoever reads a response knows who has to do with it. */
async function readNames({ submitted_by }: RecordOf<'FormResponse'>, work: Named[], c: Reading) {
  const emails = work.flatMap(each => [
    each.assignee_email,
    each.assigned_by_email,
    each.delegated_for,
    each.reviewer_email,
    each.actor_email,
  ])
  const people = await findPeople(c.queries, [
    ...new Set([submitted_by, ...emails].filter(email => !!email)),
  ] as string[])
  return Object.fromEntries(people.map(({ email, full_name }) => [email, full_name]))
}

/** Who reads a response sees its form as well, wherever that lies. */
export async function getFormResponse(
  { responseId }: InputOf<typeof GetFormResponse>,
  c: Reading,
): Promise<AnswerOf<typeof GetFormResponse>> {
  const response = await c.get('FormResponse', responseId)
  const query = { response_id: responseId }
  const [form, version, assignments, approvals, revisions, tasks, corrections, can_manage] = await Promise.all([
    c.asSystem.get('Form', response.form_id),
    c.asSystem.get('FormVersion', response.version_id),
    c.asSystem.list('FormAssignment', { query, sort: 'created_date', ...all }),
    c.asSystem.list('FormApproval', { query, sort: 'order', ...all }),
    c.asSystem.list('FormResponseRevision', { query, sort: 'revision', ...all }),
    response.task_id ? c.list('Task', { query: { id: response.task_id } }) : [],
    response.corrected_by ? c.list('FormResponse', { query: { id: response.corrected_by }, projection: 'row' }) : [],
    c.holds('FormResponse', responseId, 'MANAGE'),
  ])
  const { email } = c.caller
  const referrals = assignments.filter(
    each => each.assignment_type === 'REFERRAL' && (can_manage || each.kept_from !== email),
  )
  const editable = revisableFields(formSchemaElements(version.schema_json), response, assignments, {
    email,
    canManage: can_manage,
  })
  const { id, name, workspace_id, space_id, target_list_id } = form
  const isOpen = !response.corrected_by // what was corrected stays as it is
  const can_make_task =
    isOpen &&
    !(await isMade(response, c)) &&
    hasPermission(c.caller.permissions, 'tasks.edit') &&
    (await c.holds('List', target_list_id, 'EDIT'))
  return {
    response,
    form: { id, name, workspace_id, space_id, target_list_id },
    version,
    correction: corrections[0]?.id ?? null,
    task: tasks[0] ? { id: tasks[0].id, title: tasks[0].title } : null,
    names: await readNames(response, [...assignments, ...approvals, ...revisions], c),
    field_assignments: assignments.filter(each => each.field_id),
    referrals,
    approvals,
    revisions,
    access: {
      can_manage: can_manage && isOpen,
      can_route:
        (can_manage && isOpen) || referrals.some(each => each.status === 'PENDING' && each.assignee_email === email),
      editable_field_ids: isOpen ? editable.map(each => each.id) : [],
      final_signature_ids: isOpen && editable.length ? await findFinalSignatures(c, response, version.schema_json) : [],
      can_make_task,
    },
    registration_state: can_manage ? await readRegistrationState(response, 'FormResponse', numberedResponses, c) : null,
    payment_request: await readPaymentRequest(c, responseId),
  }
}

export async function getFormWork(
  { assignmentId }: InputOf<typeof GetFormWork>,
  c: Reading,
): Promise<AnswerOf<typeof GetFormWork>> {
  const assignment = await c.get('FormAssignment', assignmentId)
  const { response_id, form_id, copy_scope } = assignment
  const [form, response] = await Promise.all([
    c.asSystem.get('Form', form_id),
    response_id ? c.asSystem.get('FormResponse', response_id) : undefined,
  ])
  return {
    assignment,
    form: { id: form.id, name: form.name },
    subject: response?.correspondence?.subject || form.name,
    registration_refs: response?.registration_refs ?? [],
    is_summary: copy_scope === 'SUMMARY',
  }
}
