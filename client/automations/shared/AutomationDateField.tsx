import '#client/automations/shared/Words.css'
import { useText } from '#client/automations/shared/copy.ts'
import { useDates } from '#client/core/text/useDates.ts'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'

interface AutomationDateFieldProps {
  /** Such as "2027-01-31", or an empty text. */
  value: string
  label: string
  onChange: (day: string) => void
  disabled?: boolean
  look?: 'field' | 'word' | 'fact'
}

const looks = { field: 'rd-field rd-select-trigger', word: 'automation-word', fact: 'automation-fact' }

/** A day, in the calendar of the workspace. */
export function AutomationDateField({ value, label, onChange, disabled, look = 'field' }: AutomationDateFieldProps) {
  const t = useText()
  const { formatDate } = useDates()
  const shown = /^\d{4}-\d{2}-\d{2}/.test(value) ? formatDate(value) : ''
  return (
    <DayPicker label={label} value={value || null} onChange={day => onChange(day ?? '')}>
      <button
        type="button"
        disabled={disabled}
        aria-label={[label, shown].filter(Boolean).join(' · ')}
        className={classNames(looks[look], look === 'word' && !shown && 'is-blank')}
      >
        <span className={shown ? 'truncate' : 'truncate text-muted'}>{shown || t('Choose a date')}</span>
      </button>
    </DayPicker>
  )
}
