import './compose.css'
import { Fragment } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/shared/compose/copy.ts'
import { recipientRoleLabel } from '#client/email/shared/compose/recipientRoleLabel.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import type { EmailReview } from '#common/email/compose/functions.ts'

interface EmailReviewSummaryProps {
  review: Pick<EmailReview, 'sender' | 'recipients' | 'attachments' | 'delivery'>
  /** Whether the person has said that they have looked at it. */
  ack: boolean
  onAck: (isTicked: boolean) => void
}

/** What others will get, and one tick: nothing goes out before. */
export function EmailReviewSummary({ review, ack, onAck }: EmailReviewSummaryProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { sender, recipients, attachments, delivery } = review
  return (
    <section className="mail-review" aria-label={t('Reviewed email')}>
      <h3>{t('Reviewed email')}</h3>
      <dl>
        <dt>{t('From:')}</dt>
        <dd>
          <bdi dir="ltr">{sender.address}</bdi>
        </dd>
        {recipients.map(({ role, address }) => (
          <Fragment key={address}>
            <dt>{recipientRoleLabel(role, language)}</dt>
            <dd>
              <bdi dir="ltr">{address}</bdi>
            </dd>
          </Fragment>
        ))}
        {delivery.mode === 'SCHEDULED' && (
          <>
            <dt>{t('Leaves')}</dt>
            <dd>{formatDate(delivery.at, { dateStyle: 'medium', timeStyle: 'short', timeZone: delivery.timeZone })}</dd>
          </>
        )}
        {attachments.length > 0 && <dt>{t('Attachments')}</dt>}
        {attachments.map(({ id, file_name, size }) => (
          <dd key={id} className="col-start-2">
            <bdi>{file_name}</bdi> · <bdi>{t('{0} bytes', size)}</bdi>
          </dd>
        ))}
      </dl>
      <small>
        {t('Processing limits: 20 recipients, 10 attachments and 7 MiB total message and decoded attachment content.')}
      </small>
      <Checkbox checked={ack} onCheckedChange={onAck}>
        {t('I reviewed the recipients, message and attachments.')}
      </Checkbox>
    </section>
  )
}
