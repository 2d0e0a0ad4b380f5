import './compose.css'
import { useText } from '#client/email/shared/compose/copy.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { TimeField } from '#client/ui/editors/TimeField.tsx'
import { formatZonedDateTimeInput, readZonedDateTimeInput } from '#common/email/compose/formatZonedDateTimeInput.ts'

interface ZonedTimeFieldsProps {
  label: string
  /** An instant. */
  value: string
  timeZone: string
  /** Nothing for a time that the clocks there never show. */
  onChange: (instant?: string) => void
}

/** A day and a time, as the clocks of a time zone show an instant. */
export function ZonedTimeFields({ label, value, timeZone, onChange }: ZonedTimeFieldsProps) {
  const t = useText()
  const [day = '', time = ''] = formatZonedDateTimeInput(value, timeZone).split('T')
  const change = (day: string, time: string) => onChange(readZonedDateTimeInput(`${day}T${time}`, timeZone))
  return (
    <fieldset aria-label={label} className="mail-due">
      <DayField label={label} required value={day} onChange={day => change(day, time)} />
      <TimeField label={t('Time')} value={time} onChange={time => change(day, time)} />
    </fieldset>
  )
}
