import type { ReactNode } from 'react'
import { useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { AutomationChoice } from '#client/automations/shared/AutomationChoice.tsx'
import { AutomationDateField } from '#client/automations/shared/AutomationDateField.tsx'
import { NumberWord, TextWord } from '#client/automations/shared/Words.tsx'
import { openRuleValue } from '#client/crm/properties/shared/openRuleValue.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'

interface PropertyValueWordProps {
  /** Which field it is to fit. */
  property: string
  label: string
  value: unknown
  change: (value: unknown) => void
  /** What the value is called, where it does not say so itself. */
  named: string
  changeNamed: (value: unknown, named: string) => void
}

/** What a rule writes into a field that the workspace has thought of for its customers or records. */
export function PropertyValueWord(props: PropertyValueWordProps): ReactNode {
  const { property, label, value, change, named, changeNamed } = props
  const { choices } = useRuleEditing()
  const field = choices.crm.ownFields.find(({ fact }) => fact === property)
  const options = (field?.options ?? []).map(value => ({ value, label: value }))
  const text = typeof value === 'string' || typeof value === 'number' ? String(value) : ''
  const word = { look: 'word', label } as const
  switch (field?.type) {
    case undefined:
      return null
    case 'choice':
      return <AutomationChoice {...word} placeholder={label} value={text} options={options} onChange={change} />
    case 'choices':
      return (
        <AutomationChoice
          {...word}
          placeholder={label}
          value={Array.isArray(value) ? (value as string[]) : []}
          options={options}
          onChange={change}
        />
      )
    case 'day':
      return <AutomationDateField {...word} value={text} onChange={change} />
    case 'number':
      return <NumberWord label={label} value={value} onChange={change} />
    case 'flag':
      return (
        <Checkbox checked={value === true} onCheckedChange={change}>
          {label}
        </Checkbox>
      )
    case 'price':
    case 'place':
    case 'reference':
      return (
        <button
          type="button"
          className={classNames('automation-word', !named && 'is-blank')}
          onClick={() => openRuleValue({ field, value, named, onSave: changeNamed })}
        >
          <bdi>{named || label}</bdi>
        </button>
      )
    default:
      return <TextWord label={label} value={text} onChange={change} />
  }
}
