import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/configuration/copy.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import type { StageDraft } from '#common/crm/configuration/functions.ts'
import type { SalesStage } from '#common/crm/configuration/records.ts'

interface RemovedStageProps {
  stage: SalesStage
  /** Where its deals can go. */
  others: readonly StageDraft[]
  /** The code of the one where they go. */
  value: string
  onChange: (key: string) => void
}

const allRules = { limit: 1000 } as const

/** Asks where the deals of a stage go that was taken away, and the rules that name it. Without any there is nothing to ask. */
export function RemovedStage({ stage, others, value, onChange }: RemovedStageProps) {
  const t = useText()
  const { records, isLoading, error } = useRecords('CrmRecord', { query: { stage_id: stage.id }, limit: 1 })
  const rules = useRecords('AutomationRule', allRules).records
  const hasRules = rules.some(rule => JSON.stringify(rule).includes(stage.id))
  return (
    (records.length > 0 || hasRules || isLoading || !!error) && (
      <ChoiceField
        className="pt-md"
        label={
          hasRules ? t('Deals and automations of “{0}” move to', stage.name) : t('Deals in “{0}” move to', stage.name)
        }
        value={value}
        onChange={onChange}
        options={others.map(({ key, name }) => [key, name])}
      />
    )
  )
}
