import { useDeferredValue, useState } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import type { CampaignView } from '#client/crm/messaging/campaigns/CampaignView.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { excludeRecipient } from '#client/crm/messaging/campaigns/data.ts'
import { useRecipients } from '#client/crm/messaging/campaigns/useRecipients.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { RiridaMinus } from '#client/ui/icons/RiridaMinus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { sectionOfCustomer } from '#common/crm/customers/records.ts'

interface RecipientRowsProps {
  run: RecordOf<'CrmCampaignRun'>
  canEdit: boolean
  view: CampaignView
}

/** Those who will get a campaign as it is now. */
export function RecipientRows({ run, canEdit, view }: RecipientRowsProps) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const [typed, setTyped] = useState('')
  const text = useDeferredValue(typed.trim())
  const { rows, isRead, hasMore, isLoading, loadMore, error, reload } = useRecipients(run.id, {
    group: 'GOES',
    ...(text && { text }),
  })
  const exclude = (id: number, name: string) =>
    attempt(() => excludeRecipient({ run_id: run.id, recipient_id: id, isExcluded: true }), {
      failed: t('“{0}” stays as it was', name),
    })
  return (
    <section aria-label={t('Will receive it')}>
      <div className="campaign-head">
        <h2>
          {t('Will receive it')} <span>{decimal(String(run.counts.QUEUED ?? 0))}</span>
        </h2>
        <RiridaSearchInput
          aria-label={t('Find a recipient')}
          placeholder={t('Find a recipient')}
          maxLength={120}
          value={typed}
          onChange={event => setTyped(event.target.value)}
        />
      </div>
      <ErrorNotice error={error} onRetry={reload} />
      <ul>
        {rows.map(({ id, canonicalCustomerId, customerKind, customerName, destination, parts, variant }) => (
          <li key={id} className="campaign-recipient">
            <WorkspaceMark workspace={{ id: canonicalCustomerId, name: customerName }} />
            <Link
              to={createPageUrl('CRM', { section: sectionOfCustomer(customerKind), customer: canonicalCustomerId })}
            >
              <bdi>{customerName}</bdi>
            </Link>
            <bdi dir="ltr">{destination}</bdi>
            <span>{view.channel === 'SMS' ? parts && decimal(String(parts)) : variant}</span>
            {canEdit && (
              <RiridaIconButton label={t('Exclude “{0}”', customerName)} onClick={() => void exclude(id, customerName)}>
                <RiridaMinus size={16} />
              </RiridaIconButton>
            )}
          </li>
        ))}
      </ul>
      {isRead && !rows.length && (
        <p className="text-muted">{text ? t('Nobody is called so, or has such a number.') : t('Nobody yet.')}</p>
      )}
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('Show more')}
        </Button>
      )}
    </section>
  )
}
