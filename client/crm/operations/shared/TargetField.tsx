import { useText } from '#client/crm/operations/copy.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { MOST_GOAL_MINUTES } from '#common/crm/operations/serviceGoals.ts'

interface TargetFieldProps {
  label: string
  /** Nothing: there is no target. */
  value?: number | null
  onChange: (minutes: number | null) => void
  max?: number
}

/** Within how many minutes something is to be done. */
export function TargetField({ label, value, onChange, max = MOST_GOAL_MINUTES }: TargetFieldProps) {
  const t = useText()
  return (
    <FormField label={label} className="min-w-[180px] flex-1">
      <WholeNumberInput
        isField
        placeholder={t('No target')}
        max={max}
        value={value ?? null}
        onChange={next => onChange(next || null)}
      />
    </FormField>
  )
}
