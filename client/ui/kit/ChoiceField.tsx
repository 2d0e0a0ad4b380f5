import type { ReactNode } from 'react'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'

interface ChoiceFieldProps<Value extends string> {
  label: string
  hint?: ReactNode
  error?: ReactNode
  value: Value
  onChange: (value: Value) => void
  options: readonly (readonly [value: Value, label: string])[]
  /** What stands there while nothing is chosen. */
  placeholder?: string
  className?: string
}

/** One of a few values, from a menu under its label. */
export function ChoiceField<Value extends string>(props: ChoiceFieldProps<Value>) {
  const { label, hint, error, value, onChange, options, placeholder, className } = props
  return (
    <FormField label={label} hint={hint} error={error} className={className}>
      <Select value={value} onValueChange={value => onChange(value as Value)}>
        <SelectTrigger>
          <SelectValue placeholder={placeholder} />
        </SelectTrigger>
        <SelectContent>
          {options.map(([value, label]) => (
            <SelectItem key={value} value={value}>
              {label}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
    </FormField>
  )
}
