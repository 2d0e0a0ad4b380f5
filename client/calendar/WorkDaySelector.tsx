import { useText } from '#client/calendar/shared/copy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { toggleWorkDay, WORK_DAY_KEYS, type WorkDay } from '#common/calendar/workSchedule.ts'
import { addDays, daysBetween } from '#common/core/days.ts'
import { formatDate } from '#common/core/text/dates.ts'

const monday = '2024-01-01'

interface WorkDaySelectorProps {
  value?: readonly WorkDay[]
  onChange: (days: WorkDay[]) => void
}

/** The days of the week on which people work. */
export function WorkDaySelector({ value = [], onChange }: WorkDaySelectorProps) {
  const t = useText()
  const { language } = useLanguage()
  const { weekStart } = useCalendarPeriods()
  return (
    <fieldset aria-label={t('Work days')} className="flex flex-wrap gap-sm">
      {Array.from({ length: 7 }, (_, place) => {
        const date = addDays(weekStart(monday), place)
        const day = WORK_DAY_KEYS[(daysBetween(monday, date) + 7) % 7]!
        return (
          <Chip key={day} aria-pressed={value.includes(day)} onClick={() => onChange(toggleWorkDay(value, day))}>
            {formatDate(date, language, { weekday: 'short' })}
          </Chip>
        )
      })}
    </fieldset>
  )
}
