import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { ApprovalReasons } from '#client/crm/commercial/approval/ApprovalReasons.tsx'
import { useText } from '#client/crm/commercial/approval/copy.ts'
import { decideApproval } from '#client/crm/commercial/approval/data.ts'
import { Decisions } from '#client/crm/commercial/approval/Decisions.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaTeams } from '#client/ui/icons/RiridaTeams.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { RequestFooter } from '#client/ui/requests/RequestFooter.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import { approvalStateLabel } from '#common/crm/commercial/approval/readiness.ts'

interface ApprovalDecisionProps {
  request: RecordOf<'CrmQuoteApproval'>
  currency?: string
  /** There is a newer version. */
  isOld: boolean
}

/** Why somebody is asked, who else is, and what they say. */
export function ApprovalDecision({ request, currency, isOld }: ApprovalDecisionProps) {
  const t = useText()
  const { language } = useLanguage()
  const { decimal } = useCrmFormatters()
  const { user } = useAuth()
  const personOf = usePersonOf()
  const { state, reviewers, reviewer_emails, decisions, approval_mode, reasons } = request
  const email = user?.email ?? ''
  const canDecide =
    state === 'PENDING' && !isOld && reviewer_emails.includes(email) && !decisions.some(each => each.email === email)
  const isAlone = reviewers.length === 1
  const all = decimal(String(reviewers.length))
  return (
    <aside className="approval-beside">
      {/* Missing for whoever sees no amounts: they would read that there is none. */}
      {reasons && (
        <>
          <h3>{t('Why this needs approval')}</h3>
          <ApprovalReasons reasons={reasons} currency={currency} />
        </>
      )}
      <h3>
        {isAlone ? t('Who decides') : approval_mode === 'ALL' ? t('All {0} decide', all) : t('One of {0} decides', all)}
      </h3>
      <ul className="approval-deciders">
        {reviewers.map(({ kind, name, emails }, at) => {
          const [first = ''] = emails
          return (
            <li key={at}>
              {kind === 'TEAM' ? <RiridaTeams size={20} /> : <PersonAvatar profile={personOf(first)} size={20} />}
              <bdi>{kind === 'TEAM' ? name : first === email ? t('You') : personOf(first).name}</bdi>
            </li>
          )
        })}
      </ul>
      {state !== 'PENDING' && <p className="font-medium">{approvalStateLabel(state, language)}</p>}
      <Decisions request={request} />
      {canDecide &&
        (request.is_archived ? (
          <Notice>{t('This quotation is archived. You can decide once somebody has restored it.')}</Notice>
        ) : (
          <DecisionForm request={request} />
        ))}
    </aside>
  )
}

function DecisionForm({ request: { id, version, title } }: { request: RecordOf<'CrmQuoteApproval'> }) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const [evidence, setEvidence] = useState('')
  const [isReviewed, setIsReviewed] = useReview(id, version)
  const [problem, setProblem] = useState<unknown>()
  const request = useRequest('CRM_QUOTE_APPROVAL', id)
  const decide = (decision: 'APPROVED' | 'REJECTED') => {
    setProblem(undefined)
    request.send(decideApproval, { request_id: id, decision, evidence: evidence.trim() }, title).catch(setProblem)
  }
  const isBusy = request.isSending || !!request.open
  return (
    <form className="approval-form" onSubmit={event => event.preventDefault()}>
      <FormField label={t('Evidence')} hint={t('Whoever has asked reads this.')}>
        <Textarea
          dir="auto"
          rows={3}
          maxLength={2000}
          disabled={isBusy}
          value={evidence}
          onChange={event => setEvidence(event.target.value)}
        />
      </FormField>
      <Checkbox checked={isReviewed} disabled={isBusy} onCheckedChange={setIsReviewed}>
        {t('I have checked version {0} with its prices and terms.', decimal(String(version)))}
      </Checkbox>
      <ErrorNotice error={problem} />
      {request.open ? (
        <RequestFooter request={request.open} />
      ) : (
        <div className="flex gap-sm">
          <Button type="button" className="flex-1" disabled={!isReviewed || isBusy} onClick={() => decide('APPROVED')}>
            <RiridaCheck />
            {t('Approve')}
          </Button>
          <Button
            type="button"
            variant="secondary"
            className="flex-1"
            disabled={!isReviewed || isBusy}
            onClick={() => decide('REJECTED')}
          >
            {t('Reject')}
          </Button>
        </div>
      )}
    </form>
  )
}
