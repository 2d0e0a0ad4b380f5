import '#client/crm/operations/operations.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/operations/copy.ts'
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
  const { calendar, responseGoalMinutes, resolutionGoalMinutes, escalationSteps } = goals
  const digits = (time: string) => (language === 'fa' ? toPersianDigits(time) : time)
  const minutes = (goal: number | null) => (goal === null ? '—' : decimal(String(goal)))
  return (
    <div className="grid gap-sm">
      <dl className="service-facts">
        <div>
          <dt>{t('Time zone')}</dt>
          <dd>
            <bdi>{calendar.timezone}</bdi>
          </dd>
        </div>
        <div>
          <dt>{t('First response target (minutes)')}</dt>
          <dd>{minutes(responseGoalMinutes)}</dd>
        </div>
        <div>
          <dt>{t('Resolution target (minutes)')}</dt>
          <dd>{minutes(resolutionGoalMinutes)}</dd>
        </div>
      </dl>
      {calendar.mode === 'ALWAYS' ? (
        <p>{t('Open 24 hours every day')}</p>
      ) : (
        <>
          <p>{t('Uses the queue’s business hours and date exceptions.')}</p>
          <ul>
            {calendar.weekly.map(({ day, start, end }) => (
              <li key={day}>
                {weekdays[day - 1]!.name}: <bdi dir="ltr">{digits(`${start}–${end}`)}</bdi>
              </li>
            ))}
          </ul>
        </>
      )}
      <EscalationStepsSummary steps={escalationSteps} />
    </div>
  )
}
