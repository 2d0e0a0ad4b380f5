import '#client/crm/segments/shared/audience.css'
import '#client/ui/kit/Field.css'
import { useEffect } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/segments/shared/copy.ts'
import { useSegmentAudience } from '#client/crm/segments/shared/useSegmentAudience.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { sectionOfCustomer } from '#common/crm/customers/records.ts'
import { MOST_EVALUATED } from '#common/crm/segments/records.ts'

/** Who belongs to a segment today, of the customers that the person may read. */
export function SegmentAudiencePanel({ segment }: { segment: RecordOf<'CrmSegment'> }) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const audience = useSegmentAudience(segment)
  const { answer, customers, refresh } = audience
  useEffect(() => {
    window.addEventListener('focus', refresh)
    return () => window.removeEventListener('focus', refresh)
  }, [refresh])
  if (!answer) return <UnreadRecords error={audience.error as Error | null} reload={audience.reload} />

  const { complete, counts = {} } = answer
  const count = Object.values(counts).reduce((sum, each) => sum + each, 0)
  return (
    <section className="segment-audience" aria-label={t('Segment audience')}>
      <ErrorNotice error={audience.error} onRetry={audience.reload} />
      {complete ? (
        <h2>
          <b>{decimal(String(count))}</b>{' '}
          {count === 1 ? t('customer matches your access') : t('customers match your access')}
        </h2>
      ) : (
        <Notice tone="warning">
          {t(
            'The total is unknown. Review is limited to {0} customers; narrow the filters.',
            decimal(String(MOST_EVALUATED)),
          )}{' '}
          {t('This result is incomplete and is not a reviewed campaign audience.')}
        </Notice>
      )}
      {complete && !count && <p className="text-muted">{t('No accessible customers match these filters.')}</p>}
      <ul>
        {customers.map(customer => (
          <li key={customer.id}>
            <Link to={createPageUrl('CRM', { section: sectionOfCustomer(customer.kind), customer: customer.id })}>
              <WorkspaceMark workspace={customer} />
              <bdi>{customer.name}</bdi>
            </Link>
          </li>
        ))}
      </ul>
      <ErrorNotice error={audience.problem} />
      {audience.hasMore && (
        <Button variant="secondary" busy={audience.isLoadingMore} onClick={() => void audience.loadMore()}>
          {t('More customers')}
        </Button>
      )}
      <p className="rd-hint">{t('Sharing a segment gives nobody access, and is no permission to send messages.')}</p>
    </section>
  )
}
