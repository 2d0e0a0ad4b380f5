import '#client/automations/shared/Words.css'
import '#client/ui/kit/Field.css'
import '#client/ui/kit/Select.css'
import { useState } from 'react'
import { useText } from '#client/automations/shared/copy.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { isDay, toDayKey } from '#common/core/days.ts'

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
  const dayLabel = useDayLabel()
  const [today] = useState(() => toDayKey(new Date()))
  const day = value.slice(0, 10)
  const shown = isDay(day) ? (look === 'fact' ? dayLabel(day, today) : formatDate(day)) : ''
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
