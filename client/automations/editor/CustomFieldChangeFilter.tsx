import { useText } from '#client/automations/editor/copy.ts'
import { AutomationChoice } from '#client/automations/shared/AutomationChoice.tsx'
import type { FieldChoice } from '#client/automations/shared/AutomationFieldValueInput.tsx'
import { NumberWord, TextWord } from '#client/automations/shared/Words.tsx'
import type { TriggerFilters } from '#common/automations/catalogue/events.ts'

/** Of fields of other types nobody can say what they were before. */
const comparable = new Set([
  'text',
  'short_text',
  'long_text',
  'textarea',
  'custom_text',
  'number',
  'currency',
  'money',
  'email',
  'url',
  'website',
  'dropdown',
  'custom_dropdown',
  'categorize',
  'sentiment',
  'labels',
  'checkbox',
])
const numbers = new Set(['number', 'currency', 'money'])

interface CustomFieldChangeFilterProps {
  field: FieldChoice
  filters: TriggerFilters
  onChange: (patch: TriggerFilters) => void
}

/** What the field was before, and what it has become. */
export function CustomFieldChangeFilter({ field, filters, onChange }: CustomFieldChangeFilterProps) {
  const t = useText()
  const { type, options } = field
  if (!comparable.has(type)) return null
  const yesNo = [
    { value: 'true', label: t('Yes') },
    { value: 'false', label: t('No') },
  ]
  const values = type === 'checkbox' ? yesNo : options.map(option => ({ value: option, label: option }))
  const side = (name: 'fromValue' | 'toValue', join: string, label: string) => {
    const value = filters[name] ?? ''
    const input = () => {
      if (values.length)
        return (
          <AutomationChoice
            look="word"
            label={label}
            value={String(value)}
            options={[{ value: '', label: t('Any value') }, ...values]}
            onChange={value => onChange({ [name]: value })}
          />
        )
      const change = (value: string | number) => onChange({ [name]: value })
      if (numbers.has(type))
        return <NumberWord label={label} placeholder={t('Any value')} value={value} onChange={change} />
      return (
        <TextWord
          label={label}
          placeholder={t('Any value')}
          value={String(value)}
          onChange={change}
          className="automation-word is-optional"
        />
      )
    }
    return (
      <span className="rule-pair">
        <span className="rule-join">{join}</span>
        {input()}
      </span>
    )
  }
  return (
    <>
      {side('fromValue', t('from'), t('Previous value'))}
      {side('toValue', t('to'), t('New value'))}
    </>
  )
}
