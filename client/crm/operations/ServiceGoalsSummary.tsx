import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/operations/copy.ts'
import { ServiceFact } from '#client/crm/operations/ServiceFact.tsx'
import { EscalationStepsSummary } from '#client/crm/operations/shared/EscalationStepsSummary.tsx'
import { useWeekdays } from '#client/crm/operations/useWeekdays.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'
import type { ServicePreview } from '#common/crm/operations/functions.ts'

/** What a queue promises now, and in which hours that counts. */
export function ServiceGoalsSummary({ goals }: { goals: ServicePreview }) {
  const t = useText()
  const { language } = useLanguage()
  const weekdays = useWeekdays()
  const { decimal } = useCrmFormatters()
  const { calendar, responseGoalMinutes, resolutionGoalMinutes, nextReplyMinutes, handoffMinutes, escalationSteps } =
    goals
  const digits = (time: string) => (language === 'fa' ? toPersianDigits(time) : time)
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
      {calendar.mode === 'ALWAYS' ? (
        <p>{t('Open 24 hours every day')}</p>
      ) : (
        <>
          <p>{t('Uses the queue’s business hours and date exceptions.')}</p>
          <ul>
            {weekdays.map(({ day, name }) => {
              const hours = calendar.weekly.find(each => each.day === day)
              return (
                hours && (
                  <li key={day}>
                    {name}: <bdi dir="ltr">{digits(`${hours.start}–${hours.end}`)}</bdi>
                  </li>
                )
              )
            })}
          </ul>
        </>
      )}
      <EscalationStepsSummary steps={escalationSteps} />
    </div>
  )
}
