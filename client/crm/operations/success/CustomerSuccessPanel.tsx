import '#client/crm/operations/success/success.css'
import { useState } from 'react'
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { CommercialReferences } from '#client/crm/accounting/shared/CommercialReferences.tsx'
import { PlannedTask } from '#client/crm/followups/shared/PlannedTask.tsx'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { CoverageLabel } from '#client/crm/operations/agreements/CoverageLabel.tsx'
import { useText } from '#client/crm/operations/success/copy.ts'
import { getCustomerSuccess } from '#client/crm/operations/success/data.ts'
import { SuccessLabel } from '#client/crm/operations/success/SuccessLabel.tsx'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { RecoveryTaskFollowup } from '#client/crm/records/shared/RecoveryTaskFollowup.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import type { CustomerSuccess } from '#common/crm/operations/success/functions.ts'

/** How it stands with the customer of a won deal, why, and when their agreement has to be renewed. */
export default function CustomerSuccessPanel({ record: { id: record_id, customer_id }, canEdit }: RecordSectionProps) {
  const t = useText()
  const { answer, error, reload, isLoading } = useAnswer(
    () => getCustomerSuccess({ record_id, __fresh: true }),
    ({ entity, id }, known) =>
      entity === 'CrmServiceAccount' ||
      entity === 'CrmServiceCommitment' ||
      entity === 'CrmSuccessObservation' ||
      (entity === 'Task' && !!known?.tasks.some(task => task.id === id)),
    `${record_id} ${customer_id}`,
  )
  const { health } = answer ?? {}
  return (
    <RecordBlock
      isWaiting={!answer && isLoading}
      title={t('Customer success and renewal')}
      count={
        answer &&
        (health ? (
          <SuccessLabel state={health} />
        ) : (
          <span className="max-md:hidden">{t('Nothing is known yet that speaks for or against it.')}</span>
        ))
      }
    >
      <ErrorNotice error={error} onRetry={reload} />
      {answer && <SuccessEvidence evidence={answer} />}
      {(health === 'WATCH' || health === 'AT_RISK') && (
        <RecoveryTaskFollowup record_id={record_id} recovers="HEALTH" canEdit={canEdit} />
      )}
      <CommercialReferences record_id={record_id} />
      {!!health && <Observations record_id={record_id} />}
    </RecordBlock>
  )
}

/** What speaks for or against a customer, with what leads to it. */
function SuccessEvidence({ evidence }: { evidence: CustomerSuccess }) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const { indicators, renewal, tasks, services, expansion } = evidence
  const sayRenewal = (days: number) => {
    if (days === 1) return t('1 day until renewal')
    if (days === -1) return t('Renewal overdue by 1 day')
    const count = decimal(String(Math.abs(days)))
    return days < 0 ? t('Renewal overdue by {0} days', count) : t('{0} days until renewal', count)
  }
  return (
    <div className="success-evidence">
      {indicators.length > 0 && (
        <ul className="success-indicators">
          {indicators.map(({ kind, state }) => (
            <li key={kind}>
              <SuccessLabel kind={kind} state={state} />
            </li>
          ))}
        </ul>
      )}
      {renewal && (
        <p>
          {sayRenewal(renewal.days_until)}
          {' · '}
          <CrmTime dateOnly value={renewal.date} /> · <bdi>{renewal.timezone}</bdi>
        </p>
      )}
      {tasks.length > 0 && (
        <ul>
          {tasks.map(task => (
            <li key={task.id}>
              <PlannedTask task={task} />
            </li>
          ))}
        </ul>
      )}
      {services.map(({ id, name, coverage, version, valid_until }) => (
        <div key={id} className="success-service">
          <Link to={createPageUrl('CRM', { section: 'service-accounts', record: id })}>
            <bdi>{name}</bdi>
          </Link>
          <CoverageLabel reason={coverage} />
          <span className="text-muted">
            {!!version && `${t('Agreement version')} ${decimal(String(version))}`}
            {!!valid_until && (
              <>
                {' · '}
                <CrmTime value={valid_until} />
              </>
            )}
          </span>
        </div>
      ))}
      {expansion && (
        <p>
          {t('Original expansion Deal')}:{' '}
          <Link to={createPageUrl('CRM', { section: 'deals', record: expansion.id })}>
            <bdi>{expansion.title}</bdi>
          </Link>
        </p>
      )}
    </div>
  )
}

/** How it stood before. They are read only while somebody looks. */
function Observations({ record_id }: { record_id: string }) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  const { records, hasMore, isLoading, error, loadMore, reload } = useRecords(
    'CrmSuccessObservation',
    isOpen ? { query: { record_id }, limit: 10 } : null,
  )
  return (
    <details onToggle={({ currentTarget }) => setIsOpen(currentTarget.open)}>
      <summary>{t('Earlier observations')}</summary>
      <ErrorNotice error={error} onRetry={reload} />
      <ul className="success-evidence">
        {records.map(({ id, created_date, indicators }) => (
          <li key={id}>
            <CrmTime value={created_date} />
            <ul className="success-indicators">
              {indicators.map(({ kind, state }) => (
                <li key={kind}>
                  <SuccessLabel kind={kind} state={state} />
                </li>
              ))}
            </ul>
          </li>
        ))}
      </ul>
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('Older observations')}
        </Button>
      )}
    </details>
  )
}
