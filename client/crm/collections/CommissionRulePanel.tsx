import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { CommissionReport } from '#client/crm/collections/CommissionReport.tsx'
import { useText } from '#client/crm/collections/copy.ts'
import { previewCommission, saveProposal } from '#client/crm/collections/data.ts'
import { useFigures } from '#client/crm/forecasts/shared/useFigures.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'

const NONE = 'none'

interface CommissionRulePanelProps {
  rule: RecordOf<'CrmCommissionRule'>
  canManage: boolean
}

/** What a rule comes to now, and what was kept of it. */
export function CommissionRulePanel({ rule, canManage }: CommissionRulePanelProps) {
  const t = useText()
  const { instant } = useCrmFormatters()
  const { figures, error, reload } = useFigures(rule.id, () => previewCommission({ rule_id: rule.id }), [
    'CrmAccountingResource',
    'CrmRecord',
  ])
  const { records } = useRecords('CrmCommissionProposal', { query: { rule_id: rule.id }, sort: '-created_date' })
  const write = useGovernanceWrite('COMMISSION_PROPOSAL', rule.id)
  const [isReviewed, setIsReviewed] = useReview(figures?.digest)
  const [chosen, setChosen] = useState(NONE)
  const proposal = records.find(({ id }) => id === chosen)
  async function save() {
    const input = { rule_id: rule.id, digest: figures!.digest, reviewed: true } as const
    const saved = await write.run(saveProposal, input, rule.label)
    if (!saved) return
    setIsReviewed(false)
    setChosen(saved.id)
  }
  return (
    <div className="commission">
      <div>
        <ErrorNotice error={error} onRetry={reload} />
        {figures ? (
          <CommissionReport title={t('Current preview')} rule={rule} report={figures} />
        ) : (
          !error && <WaitingRows className="h-row" />
        )}
        {canManage && (
          <fieldset disabled={!figures || write.isLocked} className="mt-lg flex flex-col items-start gap-md">
            <GovernanceStatus write={write} />
            <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
              {t('I reviewed the preview and exclusions.')}
            </Checkbox>
            <Button variant="secondary" disabled={!isReviewed} onClick={() => void save()}>
              {t('Save immutable proposal')}
            </Button>
          </fieldset>
        )}
      </div>
      {figures && records.length > 0 && (
        <div className="flex flex-col gap-lg">
          <ChoiceField
            label={t('Saved proposal')}
            value={proposal?.id ?? NONE}
            onChange={setChosen}
            options={[[NONE, '—'], ...records.map(({ id, created_date }) => [id, instant(created_date)] as const)]}
          />
          {proposal && (
            <CommissionReport title={t('Historical proposal')} rule={proposal.rule} report={proposal.report} />
          )}
        </div>
      )}
    </div>
  )
}
