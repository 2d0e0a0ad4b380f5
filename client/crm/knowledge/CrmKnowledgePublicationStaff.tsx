import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/knowledge/copy.ts'
import { revokeKnowledge } from '#client/crm/knowledge/data.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'

/** What everybody may read, and what they could read before. Those who publish see all of it, whoever has published it. */
export function CrmKnowledgePublicationStaff() {
  const t = useText()
  const { instant } = useCrmFormatters()
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmKnowledgeRelease', {
    sort: '-created_date',
    projection: 'row',
    limit: 20,
  })
  const now = new Date(useMinute() * 60_000).toISOString()
  if (!records.length && !error) return null
  return (
    <RecordBlock title={t('Published')}>
      <ErrorNotice error={error} onRetry={reload} />
      <ul>
        {records.map(({ id, title, expires_at, revoked_at, principal_id, record_revision }) => (
          <li key={id} className="knowledge-release">
            <bdi>{title}</bdi>
            <span>{!revoked_at && expires_at > now && (principal_id ? t('One customer account') : t('Public'))}</span>
            <time dateTime={expires_at}>{instant(expires_at, { dateStyle: 'medium' })}</time>
            {revoked_at ? (
              <span>{t('Publication revoked')}</span>
            ) : expires_at <= now ? (
              <span>{t('Ended')}</span>
            ) : (
              <Button
                variant="ghost"
                size="sm"
                onClick={() =>
                  attempt(() => revokeKnowledge({ release_id: id, revision: record_revision }), {
                    failed: t('“{0}” is still public', title),
                  })
                }
              >
                {t('Revoke release')}
              </Button>
            )}
          </li>
        ))}
      </ul>
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('More')}
        </Button>
      )}
    </RecordBlock>
  )
}
