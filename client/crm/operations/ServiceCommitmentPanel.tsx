import '#client/crm/operations/operations.css'
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/operations/copy.ts'
import { EscalationProgress } from '#client/crm/operations/EscalationProgress.tsx'
import { openServiceAction } from '#client/crm/operations/openServiceAction.ts'
import { ServiceFact } from '#client/crm/operations/ServiceFact.tsx'
import { ServiceHistoryList } from '#client/crm/operations/ServiceHistoryList.tsx'
import { useServiceWords } from '#client/crm/operations/useServiceWords.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { ServiceAction } from '#common/crm/operations/records.ts'
import { goalOf, SERVICE_METRICS } from '#common/crm/operations/serviceGoals.ts'
import { clocksOf, replyTargetsOf, type ServiceClock } from '#common/crm/operations/serviceTime.ts'
import { isTicketOver } from '#common/crm/records/recordLabels.ts'

/** What the customer of a ticket has been promised, and how that stands. */
export default function ServiceCommitmentPanel({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const { actions } = useServiceWords()
  const { records, isLoading, error, reload } = useRecords('CrmServiceCommitment', {
    query: { record_id: record.id },
    sort: '-episode',
    limit: 1,
  })
  const isOver = isTicketOver(record.status)
  // Opened again where nothing is promised, it has no part in what was promised before.
  const commitment = records.find(({ ended_at }) => isOver || !ended_at)
  const isEmpty = !commitment && !isLoading && !error
  // Answers are recorded here too, and what was promised before stays.
  const events = useRecords('CrmServiceEvent', isEmpty ? { query: { record_id: record.id }, limit: 1 } : null)
  const decide = (action: ServiceAction) =>
    canEdit &&
    !isOver && (
      <Button
        size="sm"
        variant="ghost"
        onClick={() => openServiceAction({ record_id: record.id, title: record.title, action })}
      >
        {actions[action]}
      </Button>
    )
  return (
    <RecordBlock
      isDaily={canEdit && !isOver} // answers that were given elsewhere are recorded here
      isWaiting={!commitment && (isLoading || events.isLoading)}
      title={t('Service commitment')}
      count={isEmpty && <span className="max-md:hidden">{t('No service targets are bound to this ticket.')}</span>}
      actions={
        <>
          {(commitment || isEmpty) && decide('RECORD_RESPONSE')}
          {isEmpty && decide('ENROLL')}
          {commitment && decide('REBASE')}
          {commitment?.paused_request_id && decide('CONFIRM_REPLY')}
        </>
      }
    >
      <ErrorNotice error={error} onRetry={reload} />
      {commitment ? <Commitment commitment={commitment} /> : isLoading && <WaitingRows className="h-row" />}
      {(!!commitment || !!events.error || events.records.length > 0) && <History record_id={record.id} />}
    </RecordBlock>
  )
}

function Commitment({ commitment }: { commitment: RecordOf<'CrmServiceCommitment'> }) {
  const t = useText()
  const { calendars, episode, goals, updated_date } = commitment
  const minute = new Date(useMinute() * 60_000).toISOString()
  // What has just happened is not in the future.
  const now = updated_date > minute ? updated_date : minute
  return (
    <>
      <p className="type-caption text-muted">
        {t('Hours captured for this commitment')}: <bdi>{calendars.at(-1)!.timezone}</bdi> · {t('Episode {0}', episode)}
      </p>
      <ReplyTargets commitment={commitment} now={now} />
      {SERVICE_METRICS.some(metric => goalOf(goals, metric)) && (
        <div className="service-clocks">
          {clocksOf(commitment, now).map(clock => (
            <Clock key={clock.metric} clock={clock} />
          ))}
        </div>
      )}
      <EscalationProgress commitment={commitment} />
    </>
  )
}

/** By when whoever has written gets a reply. */
function ReplyTargets({ commitment, now }: { commitment: RecordOf<'CrmServiceCommitment'>; now: string }) {
  const t = useText()
  const { metrics, statuses } = useServiceWords()
  const targets = replyTargetsOf(commitment, now)
  if (!targets.length) return null
  return (
    <dl aria-label={t('Next reply and internal handoff')} className="service-clocks">
      {targets.map(({ metric, dueAt, isLate }) => (
        <ServiceFact key={metric} name={metrics[metric]}>
          <CrmTime value={dueAt} /> ·{' '}
          {isLate ? (
            <span className="service-breach">{t('Late')}</span>
          ) : (
            statuses[dueAt || !commitment.runs.at(-1)?.until ? 'RUNNING' : 'PAUSED']
          )}
        </ServiceFact>
      ))}
    </dl>
  )
}

function Clock({ clock }: { clock: ServiceClock }) {
  const t = useText()
  const { statuses, minutes } = useServiceWords()
  const { metric, status, goalMs, currentElapsedMs, dueAt, satisfiedAt, breachDetectedAt, calculationError } = clock
  const name = metric === 'FIRST_RESPONSE' ? t('First human response') : t('Resolution')
  return (
    <section aria-label={name} className="service-clock">
      <h3>
        {name}
        <span>{statuses[status]}</span>
      </h3>
      {breachDetectedAt && <p className="service-breach">{t('Service deadline breached')}</p>}
      <dl>
        {dueAt && (
          <ServiceFact name={t('Due')}>
            <CrmTime value={dueAt} />
          </ServiceFact>
        )}
        {satisfiedAt && (
          <ServiceFact name={t('Completed at')}>
            <CrmTime value={satisfiedAt} />
          </ServiceFact>
        )}
        <ServiceFact name={t('Target (business minutes)')}>{minutes(goalMs)}</ServiceFact>
        <ServiceFact name={t('Elapsed (business minutes)')}>{minutes(currentElapsedMs)}</ServiceFact>
      </dl>
      {calculationError && (
        <Notice>
          {t('The full calculation is unavailable. Review service hours; elapsed time is the known minimum.')}
        </Notice>
      )}
    </section>
  )
}

/** Is read only while it is open. */
function History({ record_id }: { record_id: string }) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  return (
    <details className="pt-sm" onToggle={({ currentTarget }) => setIsOpen(currentTarget.open)}>
      <summary>{t('Service history and evidence')}</summary>
      {isOpen && <ServiceHistoryList record_id={record_id} />}
    </details>
  )
}
