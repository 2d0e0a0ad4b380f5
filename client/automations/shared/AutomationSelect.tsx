import { classNames } from '#client/ui/kit/classNames.ts'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'

interface AutomationSelectProps {
  value: string | number
  /** An empty text where nothing is chosen. */
  onChange: (value: string) => void
  options: readonly { value?: string | number | null; label?: string }[]
  /** Says what an empty choice is called, and offers it. */
  placeholder?: string
  label: string
  disabled?: boolean
  look?: 'field' | 'word'
}

/** The menu can not hold an item without a value. */
const NOTHING = '__none__'

/** One of a few values, or none. */
export function AutomationSelect({ value, onChange, options, placeholder, label, ...props }: AutomationSelectProps) {
  const { disabled, look = 'field' } = props
  return (
    <Select
      value={String(value) || (placeholder ? NOTHING : '')}
      onValueChange={next => onChange(next === NOTHING ? '' : next)}
      disabled={disabled}
    >
      <SelectTrigger
        aria-label={label}
        className={look === 'word' ? classNames('automation-word', !String(value) && 'is-blank') : undefined}
      >
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        {placeholder && <SelectItem value={NOTHING}>{placeholder}</SelectItem>}
        {options.flatMap(({ value, label }) =>
          value === undefined || value === null || value === ''
            ? []
            : [
                <SelectItem key={value} value={String(value)}>
                  {label ?? value}
                </SelectItem>,
              ],
        )}
      </SelectContent>
    </Select>
  )
}
