import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/ui/editors/copy.ts'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { FieldTrigger } from '#client/ui/kit/FieldTrigger.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import type { Day } from '#common/core/days.ts'

interface DayFieldProps {
  label: string
  value: Day
  onChange: (day: Day) => void
  /** The first day that can be chosen. */
  min?: Day
  /** There is always some day. */
  required?: boolean
  hint?: string
  error?: string
  disabled?: boolean
}

/** A day in a form. */
export const DayField = ({ hint, error, ...field }: DayFieldProps) => (
  <FormField label={field.label} hint={hint} error={error}>
    <DayControl {...field} />
  </FormField>
)

function DayControl({ label, value, onChange, disabled, ...limits }: DayFieldProps) {
  const t = useText()
  const { formatDate } = useDates()
  return (
    <DayPicker label={label} value={value || null} onChange={day => onChange(day ?? '')} {...limits}>
      <FieldTrigger disabled={disabled}>
        {value ? <span>{formatDate(value)}</span> : <span className="text-muted">{t('Choose date')}</span>}
      </FieldTrigger>
    </DayPicker>
  )
}
