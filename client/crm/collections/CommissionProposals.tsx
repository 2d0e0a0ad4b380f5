import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { CommissionRuleEditor } from '#client/crm/collections/CommissionRuleEditor.tsx'
import { CommissionRulePanel } from '#client/crm/collections/CommissionRulePanel.tsx'
import { useText } from '#client/crm/collections/copy.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

/** Rules for commissions, what they come to, and what was kept of that. */
export function CommissionProposals() {
  const t = useText()
  const canManage = !!useCrmGate().access?.capabilities.revenue
  const { records, isLoading, error, reload } = useRecords('CrmCommissionRule', { sort: '-created_date', limit: 500 })
  const [chosen, setChosen] = useState<string>()
  const [isAdding, setIsAdding] = useState(false)
  const rule = records.find(({ id }) => id === chosen) ?? records[0]
  return (
    <section aria-label={t('Commission proposals')} className="flex flex-col gap-lg">
      <div className="flex flex-wrap items-end gap-md">
        {rule && (
          <ChoiceField
            label={t('Commission rule')}
            className="w-[280px]"
            value={rule.id}
            onChange={setChosen}
            options={records.map(({ id, label }) => [id, label])}
          />
        )}
        {canManage && (
          <Button variant="secondary" onClick={() => setIsAdding(true)}>
            <RiridaPlus size={16} aria-hidden />
            {t('New rule')}
          </Button>
        )}
      </div>
      {!rule &&
        (isLoading || error ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          <p className="text-muted">
            {canManage
              ? t('Say who gets which part of what customers pay, and see at any time what that comes to.')
              : t('Nobody has made a rule for you yet.')}
          </p>
        ))}
      {rule && <CommissionRulePanel key={rule.id} rule={rule} canManage={canManage} />}
      {isAdding && <CommissionRuleEditor onSaved={setChosen} onClose={() => setIsAdding(false)} />}
    </section>
  )
}
