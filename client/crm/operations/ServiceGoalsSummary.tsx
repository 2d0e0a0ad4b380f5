import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/operations/copy.ts'
import { ServiceFact } from '#client/crm/operations/ServiceFact.tsx'
import { ServiceHours } from '#client/crm/operations/ServiceHours.tsx'
import { EscalationStepsSummary } from '#client/crm/operations/shared/EscalationStepsSummary.tsx'
import type { ServicePreview } from '#common/crm/operations/functions.ts'

/** What a queue promises now, and in which hours that counts. */
export function ServiceGoalsSummary({ goals }: { goals: ServicePreview }) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const { calendar, responseGoalMinutes, resolutionGoalMinutes, nextReplyMinutes, handoffMinutes, escalationSteps } =
    goals
  const minutes = (goal?: number | null) => (goal ? decimal(String(goal)) : '—')
  return (
    <div className="grid gap-sm">
      <dl>
        <ServiceFact name={t('Time zone')}>
          <bdi>{calendar.timezone}</bdi>
        </ServiceFact>
        <ServiceFact name={t('First response target (minutes)')}>{minutes(responseGoalMinutes)}</ServiceFact>
        <ServiceFact name={t('Resolution target (minutes)')}>{minutes(resolutionGoalMinutes)}</ServiceFact>
        {!!nextReplyMinutes && (
          <ServiceFact name={t('Next reply business minutes')}>{minutes(nextReplyMinutes)}</ServiceFact>
        )}
        {!!handoffMinutes && (
          <ServiceFact name={t('Internal handoff business minutes')}>{minutes(handoffMinutes)}</ServiceFact>
        )}
      </dl>
      <ServiceHours calendar={calendar} />
      <EscalationStepsSummary steps={escalationSteps} />
    </div>
  )
}
