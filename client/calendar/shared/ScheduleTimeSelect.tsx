import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { QUARTER_HOUR_TIMES } from '#common/calendar/workSchedule.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'

interface ScheduleTimeSelectProps {
  value: string
  onChange: (time: string) => void
  /** Work may last until the end of the day. */
  isEnd?: boolean
  /** For one that stands in no `FormField`. */
  'aria-label'?: string
}

/** When work begins or ends. */
export function ScheduleTimeSelect({ value, onChange, isEnd, ...trigger }: ScheduleTimeSelectProps) {
  const { language } = useLanguage()
  // Somebody may have stored a time between two quarters of an hour.
  const times = [...new Set([...QUARTER_HOUR_TIMES, ...(isEnd ? ['24:00'] : []), value])].toSorted()
  return (
    <Select value={value} onValueChange={onChange}>
      <SelectTrigger {...trigger}>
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
  )
}
