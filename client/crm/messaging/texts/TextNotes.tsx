import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { OutcomeReviews } from '#client/crm/messaging/campaigns/OutcomeReviews.tsx'
import { useText } from '#client/crm/messaging/texts/copy.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What is known of a text beside its state. */
export function TextNotes({ message }: { message: RecordOf<'CrmMessage'> }) {
  const t = useText()
  const { state, backup, checked_at, reviews = [] } = message
  return (
    <>
      {state === 'UNKNOWN' && (
        <small className="text-danger">
          {reviews.length
            ? t('A late panel response conflicts with the earlier review. Review the outcome again.')
            : t(
                'The panel may have received this message. Check its outcome in the panel before creating another message.',
              )}
        </small>
      )}
      {backup && state === 'QUEUED' && (
        <small>{t('Automatic backup reviewed; only confirmed no-submission can trigger it.')}</small>
      )}
      {checked_at && (
        <small>
          {t('Delivery last checked')}: <CrmTime value={checked_at} />
        </small>
      )}
      {reviews.length > 0 && (
        <div className="type-caption">
          <OutcomeReviews reviews={reviews} />
        </div>
      )}
    </>
  )
}
