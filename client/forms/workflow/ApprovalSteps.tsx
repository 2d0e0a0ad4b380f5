import './Workflow.css'
import { useState } from 'react'
import { asRequest } from '#client/core/requests/asRequest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/forms/workflow/copy.ts'
import { decideFormApproval } from '#client/forms/workflow/data.ts'
import { usePeopleNames } from '#client/forms/workflow/usePeopleNames.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { AlertGlyph, CheckCircleGlyph } from '#client/ui/kit/glyphs.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isBeforeRevision } from '#common/forms/workflow/isBeforeRevision.ts'

interface OwnDecisionProps {
  approval: RecordOf<'FormApproval'>
  revision?: number
  onDecided?: () => void
}

/** Where the person whose turn it is decides. */
export function OwnDecision({ approval, revision, onDecided }: OwnDecisionProps) {
  const t = useText()
  const { prompt } = useAppDialogs()
  const [isSending, setSending] = useState(false)
  const send = asRequest('FORM_DECISION', decideFormApproval, ({ approvalId }) => ({
    subject: approvalId,
    name: t('Approval'),
  }))

  async function decide(decision: 'APPROVED' | 'REJECTED') {
    const note =
      decision === 'REJECTED' &&
      (await prompt({
        title: t('Rejection reason'),
        description: t('Record your reason in the approval history.'),
        confirmLabel: t('Reject'),
        destructive: true,
      }))
    if (decision === 'REJECTED' && !(note && note.trim())) return
    const decided = { approvalId: approval.id, decision, note: note || undefined, reviewed_revision: revision }
    setSending(true)
    await attempt(() => send(decided), { failed: t('Your decision was not saved') })
    setSending(false)
    onDecided?.()
  }
  return (
    <div className="form-decision">
      <Button variant="outline" disabled={isSending} onClick={() => void decide('REJECTED')}>
        {t('Reject')}
      </Button>
      <Button busy={isSending} onClick={() => void decide('APPROVED')}>
        {t('Approve')}
      </Button>
    </div>
  )
}

interface ApprovalStepsProps {
  approvals: RecordOf<'FormApproval'>[]
  /** Of a response: the `content_revision` that the reviewer sees. */
  revision?: number
  onDecided?: () => void
  /** The person decides in another place of the screen. */
  hasDecisionElsewhere?: boolean
}

/** Who approves, one after the other. Whoever's turn it is decides here. */
export function ApprovalSteps({ approvals, revision, onDecided, hasDecisionElsewhere = false }: ApprovalStepsProps) {
  const t = useText()
  const { user } = useAuth()
  const { formatDate } = useDates()
  const nameOf = usePeopleNames()
  const says = {
    APPROVED: t('Approved'),
    REJECTED: t('Rejected'),
    PENDING: t('Pending'),
    QUEUED: t('Queued'),
    CANCELLED: t('Cancelled'),
  }
  const icons = { APPROVED: CheckCircleGlyph, REJECTED: AlertGlyph }
  return (
    <ol>
      {approvals.map(approval => {
        const { id, response_id, title, reviewer_email, delegated_for, order, status, decision_note, decided_at } =
          approval
        // Of a task it stands above already.
        const question = response_id && title && (
          <small>
            <bdi>{title}</bdi>
          </small>
        )
        if (!hasDecisionElsewhere && status === 'PENDING' && reviewer_email === normalizeEmail(user?.email))
          return (
            <li key={id} className="form-turn">
              <p>
                <b>{t('Your decision')}</b>
                {question}
                <small>{t('Step {0} of {1}', order, approvals.length)}</small>
              </p>
              <OwnDecision approval={approval} revision={revision} onDecided={onDecided} />
            </li>
          )
        const Icon = status === 'APPROVED' || status === 'REJECTED' ? icons[status] : RiridaClock
        return (
          <li key={id} className="form-step" data-status={status}>
            <Icon />
            <b>
              <bdi>{nameOf(reviewer_email)}</bdi>
            </b>
            <small>{formatDate(decided_at)}</small>
            {question}
            <small>
              {says[status]}
              {isBeforeRevision(approval, revision) && ` · ${t('Before the last revision')}`}
            </small>
            {delegated_for && <small>{t('Substitute for {0}', nameOf(delegated_for))}</small>}
            {decision_note && (
              <p dir="auto" className="form-paper">
                {decision_note}
              </p>
            )}
          </li>
        )
      })}
    </ol>
  )
}
