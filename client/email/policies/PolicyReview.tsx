import './policies.css'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/policies/copy.ts'
import { quarantineActionLabel } from '#client/email/policies/quarantineActionLabel.ts'
import { VacationReplySummary } from '#client/email/policies/VacationReplySummary.tsx'
import type { PolicyIntent, PolicyOperation, QuarantineAction } from '#common/email/policies/records.ts'

interface PolicyReviewProps {
  operation: PolicyOperation
  /** What the server says that it will do. */
  intent: PolicyIntent
}

/** What somebody is about to confirm. */
export function PolicyReview({ operation, intent: { vacation, forwarding, mail } }: PolicyReviewProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  if (vacation) return <VacationReplySummary vacation={vacation} />
  if (forwarding) {
    const { address, keepCopy, verifiedUntil } = forwarding
    return (
      <div className="mail-policy">
        <p>
          {t(
            'New mail goes to {0} until {1}.',
            address,
            formatDate(verifiedUntil, { dateStyle: 'medium', timeStyle: 'short' }),
          )}
        </p>
        <p>{keepCopy ? t('A local copy is kept.') : t('No local copy while forwarding is active.')}</p>
      </div>
    )
  }
  if (mail)
    return (
      <div className="mail-policy">
        <p>{quarantineActionLabel(operation as QuarantineAction, language)}</p>
        <article className="mail-policy-item">
          <b>
            <bdi>{mail.subject || t('(No subject)')}</bdi>
          </b>
          <bdi dir="ltr">{mail.sender}</bdi>
        </article>
      </div>
    )
  return operation === 'MAILBOX_VACATION_CLEAR' ? (
    <p>{t('New mail is no longer answered automatically.')}</p>
  ) : (
    <p>{t('New mail stays in this mailbox.')}</p>
  )
}
