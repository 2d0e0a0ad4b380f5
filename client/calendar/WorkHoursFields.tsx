import { useText } from '#client/calendar/shared/copy.ts'
import { ScheduleTimeSelect } from '#client/calendar/shared/ScheduleTimeSelect.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
import type { WorkSchedule } from '#common/calendar/workSchedule.ts'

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
      <FormField label={t('Start time')}>
        <ScheduleTimeSelect value={start_time} onChange={start_time => onChange({ start_time })} />
      </FormField>
      <FormField label={t('End time')}>
        <ScheduleTimeSelect isEnd value={end_time} onChange={end_time => onChange({ end_time })} />
      </FormField>
    </div>
  )
}
