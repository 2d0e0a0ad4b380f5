import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/operations/copy.ts'
import { useServiceWords } from '#client/crm/operations/useServiceWords.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { sayShortly } from '#common/core/text/durations.ts'
import type { EscalationStep } from '#common/crm/operations/serviceGoals.ts'

/** In a sentence for each step, who hears of a deadline that is over, and when. */
export function EscalationStepsSummary({ steps }: { steps: readonly EscalationStep[] }) {
  const t = useText()
  const { person } = useRecordWords()
  const { metrics } = useServiceWords()
  const { language } = useLanguage()
  return (
    <ul className="type-caption text-muted">
      {steps.map(({ id, metric, delayMinutes, recipient, userEmails }) => {
        const people =
          recipient === 'OWNER' ? t('Current ticket owner') : userEmails.map(email => person(email).name).join(', ')
        return (
          <li key={id}>
            {metrics[metric]} ·{' '}
            {delayMinutes ? t('{0} after the deadline', sayShortly(delayMinutes, language)) : t('At the deadline')} ·{' '}
            <bdi>{people}</bdi>
          </li>
        )
      })}
    </ul>
  )
}
