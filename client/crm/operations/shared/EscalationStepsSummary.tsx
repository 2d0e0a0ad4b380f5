import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/operations/copy.ts'
import { useServiceWords } from '#client/crm/operations/useServiceWords.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import type { EscalationStep } from '#common/crm/operations/serviceGoals.ts'

/** In a sentence for each step, who hears of a deadline that is over, and when. */
export function EscalationStepsSummary({ steps }: { steps: readonly EscalationStep[] }) {
  const t = useText()
  const { person } = useRecordWords()
  const { metrics } = useServiceWords()
  const { decimal } = useCrmFormatters()
  return (
    <ul className="type-caption text-muted">
      {steps.map(({ id, metric, delayMinutes, recipient, userEmails }) => {
        const people =
          recipient === 'OWNER' ? t('Current ticket owner') : userEmails.map(email => person(email).name).join(', ')
        const minutes = decimal(String(delayMinutes))
        return (
          <li key={id}>
            {metrics[metric]} · {delayMinutes ? t('{0} min after the deadline', minutes) : t('At the deadline')} ·{' '}
            <bdi>{people}</bdi>
          </li>
        )
      })}
    </ul>
  )
}
