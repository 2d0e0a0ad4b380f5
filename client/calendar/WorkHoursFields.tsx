import { useText } from '#client/calendar/shared/copy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
import { QUARTER_HOUR_TIMES, type WorkSchedule } from '#common/calendar/workSchedule.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'

type Hours = Pick<WorkSchedule, 'timezone' | 'start_time' | 'end_time'>

interface WorkHoursFieldsProps {
  value: Hours
  onChange: (patch: Partial<Hours>) => void
}

/** From when to when people work, and where the clocks show that. */
export function WorkHoursFields({ value: { timezone, start_time, end_time }, onChange }: WorkHoursFieldsProps) {
  const t = useText()
  return (
    <div className="grid gap-lg md:grid-cols-2">
      <FormField label={t('Timezone')} className="md:col-span-2">
        <TimeZonePicker value={timezone} onChange={timezone => onChange({ timezone })} />
      </FormField>
      <ScheduleTimeSelect
        label={t('Start time')}
        value={start_time}
        options={QUARTER_HOUR_TIMES}
        onChange={start_time => onChange({ start_time })}
      />
      <ScheduleTimeSelect
        label={t('End time')}
        value={end_time}
        options={[...QUARTER_HOUR_TIMES, '24:00']}
        onChange={end_time => onChange({ end_time })}
      />
    </div>
  )
}

interface ScheduleTimeSelectProps {
  label: string
  value: string
  options: readonly string[]
  onChange: (time: string) => void
}

function ScheduleTimeSelect({ label, value, options, onChange }: ScheduleTimeSelectProps) {
  const { language } = useLanguage()
  // Somebody may have stored a time between two quarters of an hour.
  const times = [...new Set([...options, value])].toSorted()
  return (
    <FormField label={label}>
      <Select value={value} onValueChange={onChange}>
        <SelectTrigger>
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          {times.map(time => (
            <SelectItem key={time} value={time}>
              <bdi dir="ltr">{language === 'fa' ? toPersianDigits(time) : time}</bdi>
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
    </FormField>
  )
}
