import { normalizeEmails } from '#common/access/principals.ts'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type {
  bulkReferFormResponses as BulkReferFormResponses,
  completeFormReferral as CompleteFormReferral,
  referFormResponse as ReferFormResponse,
} from '#common/forms/workflow/functions.ts'
import { type ReferralPayload, whoActsFor } from '#common/forms/workflow/referrals.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import { forbidden, notFound, Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { localize } from '#server/core/text/defineCopy.ts'
import { findAssignees } from '#server/forms/workflow/assignments.ts'
import { textIn } from '#server/forms/workflow/copy.ts'
import {
  alreadyDone,
  noForwarding,
  noRecipient,
  positionVacant,
  unitWithoutHead,
} from '#server/forms/workflow/errors.ts'
import { readRouting } from '#server/forms/workflow/office.ts'
import { renewReaders, takeOpenResponse, takeResponse } from '#server/forms/workflow/readers.ts'
import { callerName, responseAddress, settle, tell, tellAssignee } from '#server/forms/workflow/tell.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

type Assignment = RecordOf<'FormAssignment'>

/** Everybody whom a referral reaches: who is named, holds a position or leads a unit. While one is away, their substitute. */
async function findRecipients(c: Changing, { assignee_emails, position_ids, unit_ids }: ReferralPayload) {
  const { positions, units, substitutes } = await readRouting(c)
  const holders = position_ids.map(id => {
    const position = positions.find(each => each.id === id)
    if (!position) throw notFound()
    return position.email || positionVacant(position.title)
  })
  const heads = unit_ids.map(id => {
    const unit = units.find(each => each.id === id)
    if (!unit) throw notFound()
    return unit.headEmail || unitWithoutHead(unit.name)
  })
  const named = [...assignee_emails, ...holders, ...heads].map(each => {
    if (each instanceof Refusal) throw each
    return each
  })
  const now = new Date()
  const reached = new Map<string, string>()
  for (const email of normalizeEmails(named)) {
    const acting = whoActsFor(email, substitutes, now)
    // Whoever gets it for themselves needs no second one for a colleague.
    if (acting === email || !reached.has(acting)) reached.set(acting, email)
  }
  if (!reached.size) throw noRecipient()
  return reached
}

async function refer(
  c: Changing,
  responseId: string,
  { instruction, ...payload }: ReferralPayload & { instruction: string },
  parent?: Assignment,
) {
  const response = await takeOpenResponse(c, responseId)
  const recipients = await findRecipients(c, payload)
  const people = await findAssignees(c, [...recipients.keys()], response)
  const isCopy = payload.purpose === 'INFORMATION'
  const referrals: Assignment[] = []
  for (const { email, full_name } of people) {
    const meant = recipients.get(email)!
    referrals.push(
      await c.asSystem.create('FormAssignment', {
        form_id: response.form_id,
        response_id: responseId,
        assignment_type: 'REFERRAL',
        status: 'PENDING',
        assignee_email: email,
        assignee_name: full_name,
        assigned_by_email: c.caller.email,
        instruction,
        purpose: payload.purpose,
        can_forward: !isCopy && payload.can_forward,
        copy_scope: isCopy ? payload.copy_scope : 'FULL',
        due_at: payload.due_at,
        parent_assignment_id: parent?.id ?? null,
        depth: (parent?.depth ?? 0) + 1,
        ...(meant !== email && { delegated_for: meant }),
      }),
    )
  }
  await renewReaders(c, responseId)
  for (const referral of referrals) await tellAssignee(c, referral)
  return { referrals }
}

/** Whoever looks after a response refers it. Others forward what was referred to them, as far as that lets them. */
export async function referFormResponse(
  { responseId, parent_assignment_id, ...payload }: InputOf<typeof ReferFormResponse>,
  c: Changing,
): Promise<AnswerOf<typeof ReferFormResponse>> {
  if (!parent_assignment_id) {
    await c.check('FormResponse', responseId, 'MANAGE')
    return refer(c, responseId, payload)
  }
  await takeResponse(c, responseId)
  const parent = await c.get('FormAssignment', parent_assignment_id)
  if (parent.response_id !== responseId || parent.assignee_email !== c.caller.email || !parent.can_forward)
    throw noForwarding()
  if (parent.status !== 'PENDING') throw alreadyDone()
  return refer(c, responseId, payload, parent)
}

export async function bulkReferFormResponses(
  { response_ids, ...payload }: InputOf<typeof BulkReferFormResponses>,
  c: Changing,
): Promise<AnswerOf<typeof BulkReferFormResponses>> {
  const { language_preference: language } = await readAccount(c.queries, c.caller.account)
  const results = []
  for (const response_id of [...new Set(response_ids)].toSorted())
    try {
      await c.check('FormResponse', response_id, 'MANAGE')
      await refer(c, response_id, payload)
      results.push({ response_id, ok: true })
    } catch (error) {
      // Whatever a response refuses, it refuses before anything of it is written.
      if (!(error instanceof Refusal)) throw error
      results.push({ response_id, ok: false, error: localize(error.message, language ?? 'en') })
    }
  return { results }
}

/** Its assignee records what has come of it; whoever looks after the response takes it back. */
export async function completeFormReferral(
  { assignmentId, note, cancel }: InputOf<typeof CompleteFormReferral>,
  c: Changing,
): Promise<AnswerOf<typeof CompleteFormReferral>> {
  const { response_id, assignment_type } = await c.get('FormAssignment', assignmentId)
  if (!response_id || assignment_type !== 'REFERRAL') throw notFound()
  if (cancel) await c.check('FormResponse', response_id, 'MANAGE')
  const { manager_email, form_id } = await takeResponse(c, response_id)
  const referral = await c.get('FormAssignment', assignmentId)
  const { status, assignee_email, assigned_by_email } = referral
  if (!cancel && assignee_email !== c.caller.email) throw forbidden()
  if (status !== 'PENDING') throw alreadyDone()
  const after = await c.asSystem.update('FormAssignment', assignmentId, {
    status: cancel ? 'CANCELLED' : 'COMPLETED',
    result_note: note,
    completed_at: new Date().toISOString(),
  })
  await settle(c, assignee_email, assignmentId)
  if (cancel) await renewReaders(c, response_id)
  const [{ name: title }, who] = await Promise.all([c.asSystem.get('Form', form_id), callerName(c)])
  const isSummary = referral.copy_scope === 'SUMMARY'
  await tell(c, cancel ? [assignee_email, assigned_by_email] : [assigned_by_email, manager_email], {
    type: cancel ? 'FORM_REFERRAL_CANCELLED' : 'FORM_REFERRAL_COMPLETED',
    title,
    message: inEachLanguage(language => {
      const t = textIn(language)
      return cancel ? t('{0} has cancelled a referral', who) : t('{0} has recorded the result of a referral', who)
    }),
    url: cancel || isSummary ? '/Inbox' : responseAddress(response_id),
    metadata: { form_id, assignment_id: assignmentId, response_id },
  })
  return after
}

/** Tells once who has referred something or invited a signer, and who looks after it, that its time is over. */
export async function escalate({ id, due_at, response_id }: Assignment, c: Changing) {
  if (!response_id || !due_at || Date.parse(due_at) > Date.now()) return
  const { manager_email } = await takeResponse(c, response_id)
  const { status, escalated_at, assigned_by_email, assignee_name, assignee_email, external_signer, form_id } =
    await c.asSystem.get('FormAssignment', id)
  if (status !== 'PENDING' || escalated_at) return
  await c.asSystem.update('FormAssignment', id, { escalated_at: new Date().toISOString() })
  const { name: title } = await c.asSystem.get('Form', form_id)
  await tell(c, [assigned_by_email, manager_email], {
    type: external_signer ? 'FORM_SIGNER_LATE' : 'FORM_REFERRAL_OVERDUE',
    title,
    message: inEachLanguage(language =>
      textIn(language)(
        external_signer
          ? '{0} has not signed, and their link has ended. Invite them again.'
          : 'A referral to {0} is overdue',
        assignee_name || assignee_email,
      ),
    ),
    url: responseAddress(response_id),
    metadata: { form_id, response_id },
  })
}
