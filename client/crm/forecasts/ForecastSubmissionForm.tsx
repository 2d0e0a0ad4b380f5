import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/forecasts/copy.ts'
import { saveForecast, submitForecast } from '#client/crm/forecasts/data.ts'
import { useTargetWords } from '#client/crm/forecasts/useTargetWords.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

interface ForecastSubmissionFormProps {
  target: RecordOf<'CrmSalesTarget'>
  onSaved: (id: string) => void
  onClose: () => void
}

/** Answers for what a target will come to: with the deals as they are captured, and nothing that changes later. */
export function ForecastSubmissionForm({ target, onSaved, onClose }: ForecastSubmissionFormProps) {
  const t = useText()
  const request = useRequest('FORECAST_SUBMISSION')
  const capture = useGovernanceWrite('FORECAST_SNAPSHOT')
  const { daysOf } = useTargetWords()
  const [label, setLabel] = useState('')
  const [commentary, setCommentary] = useState('')
  const [captured, setCaptured] = useState<{ id: string; version: string }>()
  const { id: target_id, record_revision: targetVersion, scope, scopeId, timezone } = target
  const snapshot = captured?.version === targetVersion ? captured.id : undefined
  const [isReviewed, setIsReviewed] = useReview(snapshot)
  async function takeSnapshot() {
    const name = label.trim() || target.label
    const input = {
      label: name,
      currency: target.currency,
      timezone,
      asOfDate: clockIn(timezone, new Date()).day,
      closesFrom: target.startsOn,
      closesTo: target.endsOn,
      visibility: 'PRIVATE',
      owner_email: scope === 'REP' ? scopeId : '',
      ...(scope === 'TEAM' && { team_id: scopeId }),
      ...(scope === 'TERRITORY' && { territory_id: scopeId }),
    } as const
    const saved = await capture.run(saveForecast, input, name)
    if (saved) setCaptured({ id: saved.id, version: targetVersion })
  }
  async function save() {
    const name = label.trim()
    const input = { label: name, target_id, targetVersion, snapshotId: snapshot!, commentary, reviewed: true } as const
    const { id } = await request.send(submitForecast, input, name)
    onSaved(id)
  }
  return (
    <FormDialog
      title={t('Submit forecast')}
      description={`${target.label} · ${daysOf(target)}`}
      saveLabel={t('Submit forecast')}
      canSave={!!label.trim() && !!snapshot && isReviewed && !capture.isLocked}
      save={save}
      request={request}
      onClose={onClose}
    >
      <FormField label={t('Submission name')}>
        <Input dir="auto" maxLength={200} value={label} onChange={event => setLabel(event.target.value)} />
      </FormField>
      <FormField label={t('Forecast commentary')}>
        <Textarea maxLength={4000} value={commentary} onChange={event => setCommentary(event.target.value)} />
      </FormField>
      <GovernanceStatus write={capture} />
      {snapshot ? (
        <output className="text-muted">
          {t('Immutable snapshot captured. Review categories and target before submitting.')}
        </output>
      ) : (
        <Button
          type="button"
          variant="outline"
          className="self-start"
          disabled={capture.isLocked}
          onClick={() => void takeSnapshot()}
        >
          {t('Capture current snapshot')}
        </Button>
      )}
      <Checkbox checked={isReviewed} disabled={!snapshot} onCheckedChange={setIsReviewed}>
        {t('I reviewed the snapshot, categories and target.')}
      </Checkbox>
    </FormDialog>
  )
}
