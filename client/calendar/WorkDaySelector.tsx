import { useText } from '#client/calendar/shared/copy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { toggleWorkDay, WORK_DAY_KEYS, type WorkDay } from '#common/calendar/workSchedule.ts'
import { formatDate } from '#common/core/text/dates.ts'

interface WorkDaySelectorProps {
  value?: readonly WorkDay[]
  onChange: (days: WorkDay[]) => void
}

/** The days of the week on which people work. */
export function WorkDaySelector({ value = [], onChange }: WorkDaySelectorProps) {
  const t = useText()
  const { language } = useLanguage()
  return (
    <fieldset aria-label={t('Work days')} className="flex flex-wrap gap-sm">
      {WORK_DAY_KEYS.map((day, place) => (
        <Chip key={day} aria-pressed={value.includes(day)} onClick={() => onChange(toggleWorkDay(value, day))}>
          {/* The first of January 2024 was a Monday. */}
          {formatDate(`2024-01-0${place + 1}`, language, { weekday: 'short' })}
        </Chip>
      ))}
    </fieldset>
  )
}
