import type { RecordOf } from '#common/core/records.ts'
import { issuedNumber } from '#common/office/registration.ts'
import type { Changing } from '#server/core/feature.ts'
import { textIn } from '#server/forms/workflow/copy.ts'
import { notRegistered, responseRevised } from '#server/forms/workflow/errors.ts'
import { issueDueNumbers } from '#server/forms/workflow/officialNumbers.ts'
import { takeOpenResponse } from '#server/forms/workflow/readers.ts'
import { startWorkflow } from '#server/forms/workflow/startWorkflow.ts'
import { callerName, settle, settleWithdrawn, tell } from '#server/forms/workflow/tell.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

const all = { limit: 100_000 }

/**
 * What has an official number stays as it was registered. Its correction is a response of its own, with the same answers and
 * signatures to begin with, which gets numbers and approvals anew.
 */
export async function correctResponse(
  c: Changing,
  id: string,
  { revision, reason }: { revision: number; reason: string },
) {
  await c.check('FormResponse', id, 'MANAGE')
  const before = await takeOpenResponse(c, id)
  if (before.content_revision !== revision) throw responseRevised()
  if (!before.registration_refs?.length) throw notRegistered()
  const { form_id, version_id, submitted_by, manager_email, correspondence, task_id, excerpt } = before
  const answers = Object.entries(before.submitted_data).map(([field, answer]) => {
    const number = issuedNumber(answer)
    return [field, number ? { series_id: number.series_id } : answer]
  })
  const fields = {
    form_id,
    version_id,
    submitted_by,
    manager_email,
    correspondence,
    task_id,
    submitted_data: Object.fromEntries(answers),
    excerpt,
    content_revision: 1,
    reader_emails: [],
    corrects: id,
  }
  // Its sender has sent it when they sent the first one, beside which it stands in lists.
  const created = new Date(Date.parse(before.created_date) + 1).toISOString()
  const correction = await c.asSystem.create('FormResponse', fields, { created })
  await c.asSystem.create('FormResponseRevision', {
    response_id: correction.id,
    revision: 1,
    actor_name: await callerName(c),
    actor_email: c.caller.email,
    reason,
    correspondence_changed: false,
    before: { answers: {} },
    after: { answers: {} },
    changed_field_ids: [],
    invalidated_signature_fields: [],
  })
  await c.asSystem.update('FormResponse', id, { corrected_by: correction.id })
  await endWork(c, id)
  const [form, { schema_json }] = await Promise.all([
    c.asSystem.get('Form', form_id),
    c.asSystem.get('FormVersion', version_id),
  ])
  await startWorkflow(c, correction, form, schema_json)
  await issueDueNumbers(c, correction, schema_json, 'create')
  return correction
}

/** Nobody works any more on what was corrected. */
async function endWork(c: Changing, response_id: string) {
  const [assignments, approvals] = await Promise.all([
    c.asSystem.list('FormAssignment', { query: { response_id, status: 'PENDING' }, ...all }),
    c.asSystem.list('FormApproval', { query: { response_id, status: ['QUEUED', 'PENDING'] }, ...all }),
  ])
  for (const { id, assignee_email } of assignments) {
    await c.asSystem.update('FormAssignment', id, { status: 'CANCELLED' })
    await settle(c, assignee_email, id)
  }
  if (assignments.length) await tellOfEnd(c, assignments)
  for (const { id, reviewer_email } of approvals) {
    await c.asSystem.update('FormApproval', id, { status: 'CANCELLED' })
    await settleWithdrawn(c, reviewer_email, id)
  }
}

/** Whoever has begun with it should not go on. Reviewers need no word: they are asked anew. */
async function tellOfEnd(c: Changing, assignments: RecordOf<'FormAssignment'>[]) {
  const [{ form_id }] = assignments as [RecordOf<'FormAssignment'>]
  const [{ name: title }, who] = await Promise.all([c.asSystem.get('Form', form_id), callerName(c)])
  const people = assignments.filter(({ external_signer }) => !external_signer).map(each => each.assignee_email)
  await tell(c, people, {
    type: 'FORM_ASSIGNMENT_ENDED',
    title,
    message: inEachLanguage(language =>
      textIn(language)('{0} has corrected this, and the response before is closed', who),
    ),
    url: '/Inbox',
    metadata: { form_id },
  })
}
