import { useText } from '#client/automations/editor/copy.ts'
import { useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { AutomationChoice } from '#client/automations/shared/AutomationChoice.tsx'
import { TextWord } from '#client/automations/shared/Words.tsx'

interface CustomFieldPickerProps {
  /** The key of a field. */
  value: string
  onChange: (key: string) => void
  /** Offers "Any custom field" too. */
  canBeAny?: boolean
  /** Only fields of these types. */
  types?: readonly string[]
}

/** A custom field, by its key. */
export function CustomFieldPicker({ value, onChange, canBeAny, types }: CustomFieldPickerProps) {
  const t = useText()
  const { choices } = useRuleEditing()
  const fields = choices.fieldChoices.filter(({ type }) => !types || types.includes(type))
  if (!fields.length && !canBeAny)
    return <TextWord label={t('Custom field')} placeholder={t('Custom field key')} value={value} onChange={onChange} />
  const isKnown = !value || fields.some(field => field.value === value)
  const any = t('Any custom field')
  return (
    <AutomationChoice
      look="word"
      label={t('Custom field')}
      placeholder={canBeAny ? any : t('Custom field')}
      value={value}
      options={[
        ...(canBeAny ? [{ value: '', label: any }] : []),
        ...fields.map(({ value, label }) => ({ value, label })),
        ...(isKnown ? [] : [{ value, label: value }]),
      ]}
      onChange={onChange}
    />
  )
}
