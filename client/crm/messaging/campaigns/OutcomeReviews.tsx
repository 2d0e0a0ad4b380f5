import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import type { OutcomeReview } from '#common/crm/messaging/campaigns/messages.ts'

/** What people have found out of a message when nobody knew whether it had left. */
export function OutcomeReviews({ reviews }: { reviews: readonly OutcomeReview[] }) {
  const t = useText()
  return reviews.map(({ id, evidence, at }) => (
    <details key={id}>
      <summary>{t('Outcome review evidence')}</summary>
      <p dir="auto" className="whitespace-pre-line">
        {evidence}
      </p>
      <p className="type-caption text-muted">
        <CrmTime value={at} />
      </p>
    </details>
  ))
}
