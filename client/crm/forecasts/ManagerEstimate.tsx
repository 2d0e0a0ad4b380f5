import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/forecasts/copy.ts'
import { adjustForecast } from '#client/crm/forecasts/data.ts'
import { CrmAmount, CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isAmount } from '#common/crm/records/isAmount.ts'

const SHOWN = 50

/** What managers have expected instead of what was submitted, the newest first. */
export function ManagerEstimate({ submission }: { submission: RecordOf<'CrmForecastSubmission'> }) {
  const t = useText()
  const { person } = useRecordWords()
  const canManage = useCrmGate().access?.capabilities.revenue
  const [isAdjusting, setIsAdjusting] = useState(false)
  const { records, isLoading } = useRecords('CrmForecastAdjustment', {
    query: { submission_id: submission.id },
    sort: '-created_date',
    limit: SHOWN,
  })
  const [latest] = records
  const { currency } = submission.target
  return (
    <section aria-label={t('Manager adjustment history')}>
      <div className="forecast-aside-title">
        <h2>{t('Manager estimate')}</h2>
        {latest && (
          <b>
            <CrmAmount amount={latest.estimate} currency={currency} />
          </b>
        )}
      </div>
      {!latest && <p className="text-muted">{t('Nobody expects anything else than “{0}” says.', submission.label)}</p>}
      {(latest?.version ?? 0) > SHOWN && (
        <p className="text-muted">{t('Showing the latest 50 adjustments; older native versions are retained.')}</p>
      )}
      <ol className="forecast-notes">
        {records.map(({ id, version, estimate, reason, created_by, created_date }) => (
          <li key={id}>
            <PersonAvatar profile={person(created_by)} size={22} />
            <div>
              <p dir="auto">{reason}</p>
              <p className="text-muted">
                <bdi dir="ltr">#{version}</bdi> · <CrmAmount amount={estimate} /> · <CrmTime value={created_date} />
              </p>
            </div>
          </li>
        ))}
      </ol>
      {canManage && (
        <Button variant="secondary" size="sm" disabled={isLoading && !latest} onClick={() => setIsAdjusting(true)}>
          {t('Adjust')}
        </Button>
      )}
      {isAdjusting && <Adjustment submission={submission} latest={latest} onClose={() => setIsAdjusting(false)} />}
    </section>
  )
}

interface AdjustmentProps {
  submission: RecordOf<'CrmForecastSubmission'>
  latest?: RecordOf<'CrmForecastAdjustment'>
  onClose: () => void
}

function Adjustment({ submission, latest, onClose }: AdjustmentProps) {
  const t = useText()
  const request = useRequest('FORECAST_ADJUSTMENT', submission.id)
  const [estimate, setEstimate] = useState(latest?.estimate ?? '')
  const [reason, setReason] = useState('')
  const [isReviewed, setIsReviewed] = useReview(estimate, reason, latest?.version)
  const { isWrong, field } = useTypedDecimal({
    value: estimate,
    isMoney: true,
    isFit: isAmount,
    onChange: next => next !== undefined && setEstimate(next),
  })
  const save = () =>
    request.send(
      adjustForecast,
      { submission_id: submission.id, version: latest?.version ?? 0, estimate, reason, reviewed: true } as const,
      submission.label,
    )
  return (
    <FormDialog
      title={t('Manager estimate')}
      saveLabel={t('Save manager adjustment')}
      canSave={isAmount(estimate) && !isWrong && !!reason.trim() && isReviewed}
      save={save}
      request={request}
      onClose={onClose}
    >
      <FormField
        label={`${t('Manager estimate')} (${submission.target.currency})`}
        error={isWrong ? t('Write a number such as 1200.') : undefined}
      >
        <Input {...field} />
      </FormField>
      <FormField label={t('Adjustment reason')}>
        <Textarea maxLength={2000} value={reason} onChange={event => setReason(event.target.value)} />
      </FormField>
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed this adjustment.')}
      </Checkbox>
    </FormDialog>
  )
}
