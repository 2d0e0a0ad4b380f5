/*
 * Lists the reasons why people in a run get nothing, each with its count, and opens one at a time
 * to show who they are. The counts come with the run, while the people are read once a reason is
 * opened, with that reason as the state asked for. Two things can be done from here by those who
 * may edit: noting consent for all, which also needs the right to configure the CRM, and restoring
 * somebody excluded by hand.
 */
import { useState } from 'react'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import type { CampaignView } from '#client/crm/messaging/campaigns/CampaignView.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { excludeRecipient, openAudienceConsent } from '#client/crm/messaging/campaigns/data.ts'
import { RecipientName } from '#client/crm/messaging/campaigns/RecipientName.tsx'
import { useRecipients } from '#client/crm/messaging/campaigns/useRecipients.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import type { RecordOf } from '#common/core/records.ts'
import {
  CHOICE_REASONS,
  QUALIFICATION_REASONS,
  type QualificationReason,
} from '#common/crm/messaging/campaigns/records.ts'

interface LeftOutProps {
  run: RecordOf<'CrmCampaignRun'>
  canEdit: boolean
  view: CampaignView
}

/** Why others get nothing. Behind each reason stands who that is. */
export function LeftOut({ run, canEdit, view }: LeftOutProps) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const { reasonOf } = view.useWords()
  const { access } = useCrmGate()
  // Undefined while all are closed. Pressing the open reason again closes it, and pressing another
  // moves to that one.
  const [open, setOpen] = useState<QualificationReason>()
  // Explains a reason where its label may not be enough. Other channels get an empty object, so
  // the lookup gives undefined and no line is shown.
  const hints: Partial<Record<QualificationReason, string>> =
    view.channel === 'SMS'
      ? {
          CONTACT_REQUIRED: t('These customers have no phone number.'),
          PROVIDER_INPUT_CHANGED: t('Your SMS provider cannot send to these numbers.'),
        }
      : {}
  // Keeps the order of QUALIFICATION_REASONS, whatever the order in counts. Those in
  // CHOICE_REASONS are not listed, nor are reasons with a count of 0 or none: with
  // CONSENT_REQUIRED 2 and CONTACT_REQUIRED 0, one button is left.
  const reasons = QUALIFICATION_REASONS.filter(reason => !CHOICE_REASONS.includes(reason)).flatMap(reason => {
    const count = run.counts[reason]
    return count ? { reason, count } : []
  })
  // Stands after all hooks, as React needs the same ones on each render, also when nobody is left
  // out.
  if (!reasons.length) return null
  // Adds up the listed reasons alone: 2 and 20 make 22. It is therefore not the sum of all counts
  // of the run.
  const total = reasons.reduce((sum, { count }) => sum + count, 0)
  return (
    <section aria-label={t('Left out')}>
      <h2 className="campaign-head">
        {t('Left out')} <span>{decimal(String(total))}</span>
      </h2>
      <div className="campaign-reasons">
        {reasons.map(({ reason, count }) => (
          <button
            key={reason}
            type="button"
            aria-expanded={open === reason}
            onClick={() => setOpen(now => (now === reason ? undefined : reason))}
          >
            {reasonOf(reason)} <b>{decimal(String(count))}</b>
          </button>
        ))}
      </div>
      {open === 'CONSENT_REQUIRED' &&
        canEdit &&
        !!run.counts[open] &&
        (access?.capabilities.configure ? (
          <Button size="sm" variant="outline" onClick={() => openAudienceConsent({ run })}>
            {t('Note that they have agreed')}
          </Button>
        ) : (
          <p className="type-caption text-muted">
            {t(
              'Consent is noted on the page of each customer. Whoever configures the CRM can note it here for all of them.',
            )}
          </p>
        ))}
      {open && hints[open] && <p className="type-caption text-muted">{hints[open]}</p>}
      {open && run.counts[open] ? <Those run={run} reason={open} canEdit={canEdit} /> : null}
    </section>
  )
}

/**
 * Stays mounted when another reason is opened, and then asks useRecipients for the new state. The
 * parent drops it once the count of the open reason is gone.
 */
function Those({ run, reason, canEdit }: Omit<LeftOutProps, 'view'> & { reason: QualificationReason }) {
  const t = useText()
  const { rows, hasMore, isLoading, loadMore, error, reload } = useRecipients(run.id, { state: reason })
  // The reverse of the exclusion in RecipientRows: the same call with isExcluded false. It is
  // offered for OPERATOR_EXCLUDED alone, the reason that this call can take back.
  const restore = (id: number, name: string) =>
    attempt(() => excludeRecipient({ run_id: run.id, recipient_id: id, isExcluded: false }), {
      failed: t('“{0}” stays as it was', name),
    })
  return (
    <>
      <ErrorNotice error={error} onRetry={reload} />
      <ul>
        {rows.map(row => (
          <li key={row.id} className="campaign-recipient">
            <WorkspaceMark workspace={{ id: row.canonicalCustomerId, name: row.customerName }} />
            <RecipientName row={row} />
            <bdi dir="ltr">{row.destination}</bdi>
            <span />
            {canEdit && reason === 'OPERATOR_EXCLUDED' && (
              <Button size="sm" variant="ghost" onClick={() => void restore(row.id, row.customerName)}>
                {t('Restore')}
              </Button>
            )}
          </li>
        ))}
      </ul>
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('Show more')}
        </Button>
      )}
    </>
  )
}
