import '#client/crm/offers/offers.css'
import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { usePortalAccounts } from '#client/crm/messaging/shared/usePortalAccounts.ts'
import { useText } from '#client/crm/offers/files/copy.ts'
import { listMissingResources, revokePortalResource } from '#client/crm/offers/files/data.ts'
import { ShareFileDialog } from '#client/crm/offers/files/ShareFileDialog.tsx'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'

/** The files that customers get with a ticket. It is there once somebody outside follows that. */
export default function PortalResourceSharing({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const { id: record_id } = record
  // What customers have can also be ended in the archive.
  const isEditor = useRecordLevel(record).level !== 'VIEW'
  const { audienceOf, isReached } = usePortalAccounts(record, isEditor)
  useMinute() // some may end meanwhile
  const search = { query: { record_id }, sort: '-created_date', limit: 20 } as const
  const shares = useRecords('CrmConversation', { ...search, query: { record_id, channel: 'PORTAL' } })
  const resources = useRecords('PortalResource', search)
  const revoking = useGovernanceWrite('PORTAL_RESOURCE_REVOKE', record_id)
  const [isOpen, setIsOpen] = useState(false)
  const live = shares.records.filter(isReached)
  const { records, error, hasMore, loadMore, reload } = resources
  const isAsked = isEditor && records.length > 0
  const { answer: missing } = useAnswer(
    async () => (isAsked ? listMissingResources({ record_id, __fresh: true }) : undefined),
    ({ entity }) => isAsked && (entity === 'Task' || entity === 'PortalResource'),
    `${record_id} ${isAsked}`,
  )
  if (!records.length && !(canEdit && live.length) && !error) return null
  return (
    <RecordBlock
      title={t('Approved customer resources')}
      count={records.length || undefined}
      actions={
        canEdit &&
        live.length > 0 && (
          <Button variant="ghost" size="sm" onClick={() => setIsOpen(true)}>
            {t('Share approved resource')}
          </Button>
        )
      }
    >
      <ErrorNotice error={error} onRetry={reload} />
      <GovernanceStatus write={revoking} />
      {records.length > 0 && (
        <ul className="quote-links">
          {records.map(({ id, file_name, conversation_id, revoked_at }) => (
            <li key={id}>
              <div>
                <bdi>{file_name}</bdi>
                <small className="text-muted">
                  <bdi>{shares.records.find(share => share.id === conversation_id)?.label}</bdi>
                </small>
              </div>
              <span>
                {revoked_at
                  ? t('Sharing revoked')
                  : missing?.includes(id)
                    ? t('No longer in the task')
                    : t('Reviewed sharing')}
              </span>
              {isEditor && !revoked_at && (
                <Button
                  size="sm"
                  variant="ghost"
                  disabled={revoking.isLocked}
                  onClick={() => void revoking.run(revokePortalResource, { resource_id: id }, file_name)}
                >
                  {t('Revoke resource')}
                </Button>
              )}
            </li>
          ))}
        </ul>
      )}
      {hasMore && (
        <Button variant="ghost" size="sm" onClick={loadMore}>
          {t('Show more')}
        </Button>
      )}
      {isOpen && (
        <ShareFileDialog
          record_id={record_id}
          audiences={live}
          audienceOf={audienceOf}
          onClose={() => setIsOpen(false)}
        />
      )}
    </RecordBlock>
  )
}
