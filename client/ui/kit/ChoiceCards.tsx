import './ChoiceCards.css'
import { type ReactNode, useId } from 'react'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { Radio, RadioGroup } from '#client/ui/kit/RadioGroup.tsx'

interface ChoiceCardsProps<Value extends string> {
  /** What is to be chosen, for screen readers. */
  label: string
  value: Value
  onValueChange: (value: Value) => void
  options: { value: Value; title: string; description: string; icon?: PageIcon; visual?: ReactNode }[]
  disabled?: boolean
}

/** A choice between a few things that need a sentence each. */
export function ChoiceCards<Value extends string>(props: ChoiceCardsProps<Value>) {
  const { label, value, onValueChange, options, disabled } = props
  const id = useId()
  return (
    <RadioGroup
      aria-label={label}
      value={value}
      onValueChange={next => onValueChange(next as Value)}
      className="rd-choice-cards"
    >
      {options.map(({ value: own, title, description, icon: Icon, visual }) => (
        <label key={own} className="rd-choice-card">
          <b>
            {Icon && <Icon aria-hidden />}
            <span id={`${id}${own}`}>{title}</span>
          </b>
          <Radio
            value={own}
            disabled={disabled}
            aria-labelledby={`${id}${own}`}
            aria-describedby={`${id}${own}-description`}
          />
          <small id={`${id}${own}-description`}>{description}</small>
          {visual}
        </label>
      ))}
    </RadioGroup>
  )
}
