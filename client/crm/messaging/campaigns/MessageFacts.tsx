/*
 * Lays out what is known of one message, from its sender down to the reviews of its outcome. It
 * reads nothing itself: all comes from the message it is given, and a block is left out when its
 * field is missing. The state decides just one of them, the notice that the outcome is uncertain;
 * problem and conflict each bring their own, so several notices can stand together.
 */
import '#client/crm/messaging/campaigns/campaigns.css'
import type { ReactNode } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { OutcomeReviews } from '#client/crm/messaging/campaigns/OutcomeReviews.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { CampaignMessage } from '#common/crm/messaging/campaigns/messages.ts'
import { sayProblem } from '#common/crm/messaging/conversations/problems.ts'

/** From where a message went, to whom, and what the provider said. `letter`: what it says, if it is not kept. */
export function MessageFacts({ message, letter }: { message: CampaignMessage; letter?: ReactNode }) {
  const t = useText()
  const { language } = useLanguage()
  // Some fields stand in for others. The time shown is leftAt, or updatedAt for a message that has
  // no time of leaving, and a missing destination becomes "…" so that the arrow still points at
  // something.
  const {
    channel,
    state,
    panel,
    senderLine,
    destination,
    body,
    answers,
    answeredAt,
    updatedAt,
    leftAt,
    checkedAt,
    problem,
    conflict,
    reviews,
  } = message
  // An SMS can have answeredAt without any answers. Then the time is shown with a note on who may
  // read the text; as soon as there is one answer, the answers stand there instead. SUBMITTING is
  // treated like UNKNOWN, because in both the message may already have reached the provider, and
  // the words differ by channel.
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
      {letter}
      {!!body && (
        <p dir="auto" className="campaign-letter">
          {body}
        </p>
      )}
      <p className="type-caption text-muted">
        <CrmTime value={leftAt ?? updatedAt} />
        {checkedAt && (
          <>
            {' · '}
            {t('Delivery last checked')}: <CrmTime value={checkedAt} />
          </>
        )}
      </p>
      {answers?.map(({ body, at }) => (
        <p key={at} dir="auto" className="whitespace-pre-line">
          <span className="type-caption text-muted">
            {t('Answered')} · <CrmTime value={at} />
          </span>
          <br />
          {body}
        </p>
      ))}
      {!!answeredAt && !answers?.length && channel === 'SMS' && (
        <p>
          <span className="type-caption text-muted">
            {t('Answered')} · <CrmTime value={answeredAt} />
          </span>
          <br />
          {t('Only those who may open the conversation read what the customer has written.')}
        </p>
      )}
      {!!problem && (
        <Notice tone="danger">
          <span dir="auto">{sayProblem(problem, language)}</span>
        </Notice>
      )}
      {(state === 'UNKNOWN' || state === 'SUBMITTING') && (
        <Notice>
          {channel === 'EMAIL'
            ? t('This email may have arrived. It is not sent again by itself.')
            : t(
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
      <OutcomeReviews reviews={reviews} />
    </>
  )
}
