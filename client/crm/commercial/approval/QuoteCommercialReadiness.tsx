import '#client/crm/commercial/approval/approval.css'
import '#client/crm/records/shared/RecordRoute.css'
import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { ApprovalHistory } from '#client/crm/commercial/approval/ApprovalHistory.tsx'
import { ApprovalReasons } from '#client/crm/commercial/approval/ApprovalReasons.tsx'
import { useText } from '#client/crm/commercial/approval/copy.ts'
import {
  type QuoteGovernanceAction,
  QuoteGovernanceActionDialog,
} from '#client/crm/commercial/approval/QuoteGovernanceActionDialog.tsx'
import { useReadiness } from '#client/crm/commercial/approval/useReadiness.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { Readiness } from '#common/crm/commercial/approval/functions.ts'
import { approvalStateLabel, readinessReasonLabel } from '#common/crm/commercial/approval/readiness.ts'
import { isOver, type RecordStatus, recordStatusLabel } from '#common/crm/records/recordLabels.ts'

/** Where a quotation stands on its way to the customer, and the next step. */
export default function QuoteCommercialReadiness({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const { answer, error, isLoading, reload } = useReadiness(record.id)
  const [action, setAction] = useState<QuoteGovernanceAction>()
  const { status } = record
  const names: { [Action in QuoteGovernanceAction]: string } = {
    issue: t('Issue current quotation'),
    request: t('Request internal approval'),
    reserve: t('Reserve quotation number'),
    accept: t('Customer has accepted'),
    decline: t('Customer has declined'),
    void: t('Void quotation'),
  }
  const isAnswered = canEdit && ['ISSUED', 'EXPIRED', 'DECLINED'].includes(status)
  const { canIssue, canRequestApproval, numbering } = answer ?? {}
  const needsSeries = !!numbering?.required && !numbering.series.length
  const next = (canIssue && !needsSeries && 'issue') || (canRequestApproval && 'request')
  const others: (QuoteGovernanceAction | false | undefined)[] = [
    numbering?.canReserve && 'reserve',
    isAnswered && 'accept',
    isAnswered && status !== 'DECLINED' && 'decline',
    canEdit && numbering?.canVoid && 'void',
  ]
  const more = others.filter(each => !!each)
  return (
    <RecordBlock
      isWaiting={isLoading && !answer && !error}
      title={t('Pricing, approval and issue')}
      actions={
        <>
          {next && (
            <Button variant="secondary" size="sm" onClick={() => setAction(next)}>
              {names[next]}
            </Button>
          )}
          {more.length > 0 && (
            <DropdownMenu>
              <DropdownMenuTrigger>
                <RiridaIconButton label={t('More')}>
                  <RiridaMore size={16} />
                </RiridaIconButton>
              </DropdownMenuTrigger>
              <DropdownMenuContent align="end">
                {more.map(each => (
                  <DropdownMenuItem key={each} onSelect={() => setAction(each)}>
                    {names[each]}
                  </DropdownMenuItem>
                ))}
              </DropdownMenuContent>
            </DropdownMenu>
          )}
        </>
      }
    >
      <ErrorNotice error={error} onRetry={reload} />
      {answer && (
        <>
          <Way status={status} state={answer.approval.state} />
          {status === 'DRAFT' && <WhyNot readiness={answer} currency={record.currency} />}
          {status === 'DRAFT' && needsSeries && <SeriesHolders holders={numbering.holders} />}
        </>
      )}
      <ApprovalHistory record_id={record.id} canEdit={canEdit} />
      {action && answer && (
        <QuoteGovernanceActionDialog
          action={action}
          title={names[action]}
          record={record}
          readiness={answer}
          onClose={() => setAction(undefined)}
        />
      )}
    </RecordBlock>
  )
}

/** From the draft to what the customer says. */
function Way({ status, state }: { status: RecordStatus; state: Readiness['approval']['state'] }) {
  const t = useText()
  const { language } = useLanguage()
  const label = (value: RecordStatus) => recordStatusLabel(value, language)
  const isAtEnd = isOver(status)
  const stops = [
    { name: label('DRAFT'), isNow: status === 'DRAFT' && state === 'NOT_REQUIRED' },
    ...(state === 'NOT_REQUIRED' ? [] : [{ name: approvalStateLabel(state, language), isNow: status === 'DRAFT' }]),
    { name: label('ISSUED'), isNow: status === 'ISSUED' },
    { name: label(isAtEnd ? status : 'ACCEPTED'), isNow: isAtEnd },
  ]
  const now = stops.findIndex(({ isNow }) => isNow)
  return (
    <ol className="record-route" aria-label={t('Status')}>
      {stops.map(({ name }, at) => (
        <li key={at} data-past={at < now || undefined} aria-current={at === now ? 'step' : undefined}>
          <div>
            <bdi>{name}</bdi>
          </div>
        </li>
      ))}
    </ol>
  )
}

function WhyNot({ readiness, currency }: { readiness: Readiness; currency?: string }) {
  const { language } = useLanguage()
  const { reasonCode, approval, changedItems } = readiness
  if (!reasonCode) return null
  return (
    <Notice className="items-start">
      <p className="font-medium">{readinessReasonLabel(reasonCode, language)}</p>
      {reasonCode === 'APPROVAL_PENDING' && <ApprovalReasons reasons={approval.reasons} currency={currency} />}
      {changedItems.length > 0 && (
        <ul>
          {changedItems.map((name, at) => (
            <li key={at}>
              <bdi>{name}</bdi>
            </li>
          ))}
        </ul>
      )}
    </Notice>
  )
}

/** Nobody stands before a closed door without a word. */
function SeriesHolders({ holders }: { holders: readonly string[] }) {
  const t = useText()
  const personOf = usePersonOf()
  const names = holders.map(email => personOf(email).name).join(', ')
  return (
    <Notice>
      {t('It needs an official number, and you may use none of the series for quotations.')}
      {names && ` ${t('These may: {0}', names)}`}
    </Notice>
  )
}
