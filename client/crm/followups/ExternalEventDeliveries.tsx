import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/followups/copy.ts'
import { useEventWords } from '#client/crm/followups/useEventWords.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'

/** What tools elsewhere were told of a record, and whether it has arrived. The newest stands first. */
export default function ExternalEventDeliveries({ record }: RecordSectionProps) {
  const t = useText()
  const { events, statuses, reasons } = useEventWords()
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmEventDelivery', {
    query: { record_id: record.id },
    limit: 10,
  })
  const isEmpty = !records.length && !isLoading && !error
  return (
    <RecordBlock
      isWaiting={!records.length && isLoading}
      title={t('External event deliveries')}
      count={isEmpty && <span className="max-md:hidden">{t('No external event deliveries for this record.')}</span>}
    >
      {error && <ErrorNotice error={error} onRetry={reload} />}
      {records.length > 0 && (
        <>
          <p className="type-caption text-muted">
            {t('A destination acknowledgement confirms receipt, not completion of its business workflow.')}
          </p>
          <ul className="grid gap-md pt-sm">
            {records.map(({ id, name, version, eventType, status, reason, occurredAt, attempts }) => (
              <li key={id}>
                <bdi>{name}</bdi> <span className="text-muted">{t('Version {0}', version)}</span> ·{' '}
                {status === 'PENDING' && reason ? t('Is sent again') : statuses[status]}
                {reason && <p>{reasons[reason]}</p>}
                <p className="type-caption text-muted">
                  {events[eventType]} · <CrmTime value={occurredAt} /> · {t('Attempts: {0}', attempts)}
                </p>
              </li>
            ))}
          </ul>
        </>
      )}
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('More deliveries')}
        </Button>
      )}
    </RecordBlock>
  )
}
