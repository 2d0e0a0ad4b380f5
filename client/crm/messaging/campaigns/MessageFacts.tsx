import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { CampaignMessage } from '#common/crm/messaging/campaigns/messages.ts'

/** From where a text went, to whom, and what the provider said. */
export function MessageFacts({ message }: { message: CampaignMessage }) {
  const t = useText()
  const { state, panel, senderLine, destination, body, updatedAt, checkedAt, problem, conflict, reviews } = message
  return (
    <>
      {panel && (
        <p className="text-muted">
          <bdi>{panel.name}</bdi> · <bdi dir="ltr">{panel.accountName}</bdi>
        </p>
      )}
      <p>
        <bdi dir="ltr">{`${senderLine} → ${destination ?? '…'}`}</bdi>
      </p>
      {!!body && (
        <p dir="auto" className="campaign-letter">
          {body}
        </p>
      )}
      <p className="type-caption text-muted">
        <CrmTime value={updatedAt} />
        {checkedAt && (
          <>
            {' · '}
            {t('Delivery last checked')}: <CrmTime value={checkedAt} />
          </>
        )}
      </p>
      {!!problem && (
        <Notice tone="danger">
          <span dir="auto">{problem}</span>
        </Notice>
      )}
      {(state === 'UNKNOWN' || state === 'SUBMITTING') && (
        <Notice>
          {t(
            'This message may have reached the provider. It will not be replayed automatically; review its original outcome in the panel.',
          )}
        </Notice>
      )}
      {conflict && (
        <Notice tone="danger">
          {t('A late provider response conflicts with the earlier review. Review the current original outcome.')}{' '}
          <bdi dir="ltr">{conflict.external}</bdi>
        </Notice>
      )}
      {reviews.map(({ id, evidence, at }) => (
        <details key={id}>
          <summary>{t('Outcome review evidence')}</summary>
          <p dir="auto" className="whitespace-pre-line">
            {evidence}
          </p>
          <p className="type-caption text-muted">
            <CrmTime value={at} />
          </p>
        </details>
      ))}
    </>
  )
}
