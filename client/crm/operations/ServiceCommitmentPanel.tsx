import '#client/crm/operations/operations.css'
import { type ComponentProps, useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { crmErrorMessage } from '#client/crm/foundation/shared/requests/crmErrorMessage.ts'
import { useText } from '#client/crm/operations/copy.ts'
import { EscalationProgress } from '#client/crm/operations/EscalationProgress.tsx'
import { openServiceAction } from '#client/crm/operations/openServiceAction.ts'
import { ServiceHistoryList } from '#client/crm/operations/ServiceHistoryList.tsx'
import { useServiceNow } from '#client/crm/operations/useServiceNow.ts'
import { useServiceWords } from '#client/crm/operations/useServiceWords.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { ServiceAction } from '#common/crm/operations/records.ts'
import { clocksOf, type ServiceClock } from '#common/crm/operations/serviceTime.ts'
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
  const decide = (action: ServiceAction, look: ComponentProps<typeof Button> = { variant: 'ghost' }) =>
    canEdit &&
    !isOver && (
      <Button
        size="sm"
        {...look}
        onClick={() => openServiceAction({ record_id: record.id, title: record.title, action })}
      >
        {actions[action]}
      </Button>
    )
  const title = t('Service commitment')
  if (error)
    return (
      <RecordBlock title={title}>
        <Notice tone="danger" onRetry={reload}>
          {crmErrorMessage(error)}
        </Notice>
      </RecordBlock>
    )
  if (!commitment)
    return (
      <RecordBlock
        title={title}
        count={!isLoading && <span className="max-md:hidden">{t('No service targets are bound to this ticket.')}</span>}
        actions={
          !isLoading && (
            <>
              {decide('RECORD_RESPONSE')}
              {decide('ENROLL')}
            </>
          )
        }
      >
        {isLoading && <WaitingRows className="h-row" />}
      </RecordBlock>
    )
  return (
    <RecordBlock title={title} actions={decide('RECORD_RESPONSE')}>
      <Commitment commitment={commitment} />
      {decide('REBASE', { variant: 'outline', className: 'mt-sm' })}
      <History record_id={record.id} />
    </RecordBlock>
  )
}

function Commitment({ commitment }: { commitment: RecordOf<'CrmServiceCommitment'> }) {
  const t = useText()
  const { calendars, episode, updated_date } = commitment
  const now = useServiceNow(updated_date)
  return (
    <>
      <p className="type-caption text-muted">
        {t('Hours captured for this commitment')}: <bdi>{calendars.at(-1)!.timezone}</bdi> · {t('Episode {0}', episode)}
      </p>
      <div className="service-clocks">
        {clocksOf(commitment, now).map(clock => (
          <Clock key={clock.metric} clock={clock} />
        ))}
      </div>
      <EscalationProgress commitment={commitment} />
    </>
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
      <dl className="service-facts">
        {dueAt && (
          <div>
            <dt>{t('Due')}</dt>
            <dd>
              <CrmTime value={dueAt} />
            </dd>
          </div>
        )}
        {satisfiedAt && (
          <div>
            <dt>{t('Completed at')}</dt>
            <dd>
              <CrmTime value={satisfiedAt} />
            </dd>
          </div>
        )}
        <div>
          <dt>{t('Target (business minutes)')}</dt>
          <dd>{minutes(goalMs)}</dd>
        </div>
        <div>
          <dt>{t('Elapsed (business minutes)')}</dt>
          <dd>{minutes(currentElapsedMs)}</dd>
        </div>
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
