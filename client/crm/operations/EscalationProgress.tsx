import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/operations/copy.ts'
import { EscalationStepsSummary } from '#client/crm/operations/shared/EscalationStepsSummary.tsx'
import { useServiceWords } from '#client/crm/operations/useServiceWords.ts'
import type { RecordOf } from '#common/core/records.ts'
import { escalationsOf } from '#common/crm/operations/serviceTime.ts'

/** Who hears of a deadline that is over: what has been told, and what is still planned. */
export function EscalationProgress({ commitment }: { commitment: RecordOf<'CrmServiceCommitment'> }) {
  const t = useText()
  const { metrics } = useServiceWords()
  const rows = [
    ...commitment.told.map(({ step_id, metric, scheduled_at, is_told, is_suppressed }) => ({
      key: `${step_id} ${scheduled_at}`,
      metric,
      at: scheduled_at,
      status: is_told ? t('Notified') : t('Nobody notified'),
      is_suppressed,
    })),
    ...escalationsOf(commitment).map(({ step: { id, metric }, scheduledAt }) => ({
      key: id,
      metric,
      at: scheduledAt,
      status: t('Planned'),
      is_suppressed: false,
    })),
  ]
  return (
    <>
      {commitment.goals.escalationSteps.length > 0 && (
        <EscalationStepsSummary steps={commitment.goals.escalationSteps} />
      )}
      {rows.length > 0 && (
        <details className="pt-sm">
          <summary>{t('Escalation progress')}</summary>
          <ul className="grid gap-xs pt-xs">
            {rows.map(({ key, metric, at, status, is_suppressed }) => (
              <li key={key}>
                {metrics[metric]} · <CrmTime value={at} /> · {status}
                {is_suppressed && (
                  <p className="type-caption text-muted">
                    {t('One or more deliveries stopped; service history records the reason.')}
                  </p>
                )}
              </li>
            ))}
          </ul>
        </details>
      )}
    </>
  )
}
