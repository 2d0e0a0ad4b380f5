import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { preview } from '#common/core/text/plainText.ts'
import type { decideFormApproval as DecideFormApproval } from '#common/forms/workflow/functions.ts'
import { QUOTE } from '#common/inbox/quotes.ts'
import type { Quoted } from '#common/inbox/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { withdrawPayment } from '#server/forms/shared/payments.ts'
import { textIn } from '#server/forms/workflow/copy.ts'
import { alreadyDone, reasonMissing, responseRevised } from '#server/forms/workflow/errors.ts'
import { issueDueNumbers } from '#server/forms/workflow/officialNumbers.ts'
import { renewReaders, takeOpenResponse } from '#server/forms/workflow/readers.ts'
import { findActing, findAsked, findOthers } from '#server/forms/workflow/standIn.ts'
import { callerName, nameOf, responseAddress, settle, tell } from '#server/forms/workflow/tell.ts'
import { toldExcerpt } from '#server/forms/workflow/withExcerpt.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

/** A notification says no more of why somebody has decided so. */
const LONGEST_REASON = 300

type Approval = RecordOf<'FormApproval'>

interface Subject {
  title: string
  url: string
  /** Who asks for the approval, and who waits for it. */
  asking?: string | null
  sender?: string | null
  isOpenToSender?: boolean
  excerpt?: string
  /** Where colleagues read the excerpt: whoever has sent it may be a customer, and be erased. */
  quoted?: Quoted
  metadata: Record<string, string>
}

/** What is approved, as notifications name it, and where it is. */
async function subjectOf(c: Changing, { response_id, task_id, title = '', created_by }: Approval): Promise<Subject> {
  if (response_id) {
    const response = await c.asSystem.get('FormResponse', response_id)
    const form = await c.asSystem.get('Form', response.form_id)
    const { manager_email: asking, submitted_by: sender, reader_emails = [] } = response
    const metadata = { form_id: form.id, response_id }
    const excerpt = toldExcerpt(response)
    const quoted: Quoted | undefined = excerpt ? { entity: 'FormResponse', id: response_id } : undefined
    const isOpenToSender = !!sender && reader_emails.includes(sender)
    const url = responseAddress(response_id)
    return { title: form.name, url, asking, sender, isOpenToSender, excerpt, quoted, metadata }
  }
  const [task] = title ? [] : await c.asSystem.list('Task', { query: { id: task_id! } })
  return { title: title || task?.title || '', url: `/task/${task_id}`, asking: created_by, metadata: {} }
}

/** What a process asks about a response. About a task, it is what the notification is called. */
const questionOf = ({ response_id, title }: Approval) => response_id && title

export async function tellReviewer(c: Changing, approval: Approval) {
  const { title, url, sender, asking, quoted, metadata } = await subjectOf(c, approval)
  const isOfStranger = !!approval.response_id && !sender
  const who = await nameOf(c, sender ?? asking)
  await tell(c, [approval.reviewer_email], {
    type: 'FORM_APPROVAL',
    event: 'approvals',
    title,
    message: inEachLanguage(language => {
      const t = textIn(language)
      const from = isOfStranger ? t('Anonymous respondent') : who
      return joinFacts([t('Your approval is needed'), questionOf(approval), from, quoted && QUOTE])
    }),
    quoted,
    // Nobody decides on the page of a task: that is done beside the notice.
    url: approval.response_id ? url : '/Inbox',
    group: approval.id,
    isOfForm: true,
    metadata: { ...metadata, approval_id: approval.id },
  })
}

/** Only whose turn it is decides, and about what they have seen. */
export async function decideFormApproval(
  { approvalId, decision, note = '', reviewed_revision }: InputOf<typeof DecideFormApproval>,
  c: Changing,
): Promise<AnswerOf<typeof DecideFormApproval>> {
  const { response_id, task_id, reviewer_email } = await c.get('FormApproval', approvalId)
  if (reviewer_email !== c.caller.email) throw forbidden()
  if (decision === 'REJECTED' && !note) throw reasonMissing()
  const response = response_id ? await takeOpenResponse(c, response_id) : undefined
  if (!response) await waitForTurn(c.queries, `approval of ${task_id}`)
  const approval = await c.get('FormApproval', approvalId)
  if (approval.status !== 'PENDING') throw alreadyDone()
  if (response && response.content_revision !== reviewed_revision) throw responseRevised()

  const decided = await c.asSystem.update('FormApproval', approvalId, {
    status: decision,
    decided_at: new Date().toISOString(),
    ...(note && { decision_note: note }),
    ...(response && { reviewed_revision }),
  })
  const who = await callerName(c)
  await settle(c, reviewer_email, approvalId, sayDecision(decided, who, questionOf(decided)))
  const isNext = decision === 'APPROVED' && response_id && (await beginNextStep(c, response_id))
  // With the last approval a response is final.
  if (decision === 'APPROVED' && response && !isNext) {
    const { schema_json } = await c.asSystem.get('FormVersion', response.version_id)
    await issueDueNumbers(c, response, schema_json, 'finalize')
  }
  if (!isNext) await tellOutcome(c, decided, who)
  if (decision === 'REJECTED' && response) await withdrawPayment(c, response)
  return decided
}

/** Asks whoever comes next. Answers false if everybody has approved. */
export async function beginNextStep(c: Changing, response_id: string) {
  const [next] = await c.asSystem.list('FormApproval', {
    query: { response_id, status: 'QUEUED' },
    sort: 'order',
    limit: 1,
  })
  if (!next) return false
  const { correspondence, submitted_by } = await c.asSystem.get('FormResponse', response_id)
  const others = await findOthers(c, response_id, next.id)
  const acting = await findActing(c, next.reviewer_email, { correspondence, submitted_by, others })
  const asked = await c.asSystem.update('FormApproval', next.id, { status: 'PENDING', ...acting })
  if (asked.reviewer_email !== next.reviewer_email) await renewReaders(c, response_id)
  await tellReviewer(c, asked)
  return true
}

export const findDecisions = (c: Changing, response_id: string) =>
  c.asSystem.list('FormApproval', {
    query: { response_id, status: ['APPROVED', 'REJECTED'] },
    sort: 'order',
    limit: 100_000,
  })

/** Whoever has decided about other answers decides once more, and the steps begin anew. */
export async function reopenApprovals(c: Changing, response_id: string, decided: Approval[]) {
  const query = { response_id, status: 'PENDING' } as const
  for (const { id, reviewer_email, delegated_for } of await c.asSystem.list('FormApproval', {
    query,
    limit: 100_000,
  })) {
    await settle(c, reviewer_email, id)
    const asked = delegated_for ? { reviewer_email: delegated_for, delegated_for: '' } : {}
    await c.asSystem.update('FormApproval', id, { status: 'QUEUED', ...asked })
  }
  const response = await c.asSystem.get('FormResponse', response_id)
  const { created_by: maker } = await c.asSystem.get('Form', response.form_id)
  for (const { id, reviewer_email, delegated_for } of decided)
    await c.asSystem.update('FormApproval', id, {
      status: 'QUEUED',
      reviewer_email: await findAsked(c, delegated_for || reviewer_email, maker, {
        ...response,
        others: await findOthers(c, response_id, id),
      }),
      delegated_for: '',
      decision_note: '',
      decided_at: null,
      reviewed_revision: 0,
    })
  await beginNextStep(c, response_id)
}

const sayDecision = ({ status, decision_note }: Approval, who: string, about?: string | null) =>
  inEachLanguage(language => {
    const t = textIn(language)
    const said = status === 'APPROVED' ? t('{0} has approved this', who) : t('{0} has rejected this', who)
    return joinFacts([said, preview(decision_note, LONGEST_REASON), about])
  })

/** Whoever has sent a letter that they are not cleared for hears no more than how it ended. */
async function tellOutcome(c: Changing, approval: Approval, who: string) {
  const { title, url, asking, sender, isOpenToSender, excerpt, quoted, metadata } = await subjectOf(c, approval)
  const news = { type: 'FORM_DECIDED', event: 'approvals' as const, title, metadata }
  await tell(c, [asking], { ...news, message: sayDecision(approval, who, quoted && QUOTE), quoted, url })
  // They may be in no workspace from which they could read it.
  if (sender !== asking)
    await tell(c, [sender], {
      ...news,
      message: sayDecision(approval, who, excerpt),
      url: isOpenToSender ? url : '/Inbox',
    })
}
