import { useText } from '#client/crm/operations/agreements/copy.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { TimeInput } from '#client/ui/editors/TimeField.tsx'

interface MomentFieldProps {
  label: string
  /** Such as "2026-07-01T09:00", or nothing yet. */
  value: string
  onChange: (moment: string) => void
  /** The first day that can be chosen. */
  min?: string
}

/** A day and a time of it in a form, whatever the time zone. */
export function MomentField({ label, value, onChange, min }: MomentFieldProps) {
  const t = useText()
  const [day = '', time = '00:00'] = value.split('T')
  return (
    <div className="flex min-w-[220px] flex-1 items-end gap-sm">
      <div className="min-w-0 flex-1">
        <DayField label={label} value={day} min={min} onChange={next => onChange(next && `${next}T${time}`)} />
      </div>
      <TimeInput
        className="w-[96px]"
        aria-label={t('{0}: time', label)}
        disabled={!day}
        value={time}
        onChange={next => onChange(`${day}T${next}`)}
      />
    </div>
  )
}
