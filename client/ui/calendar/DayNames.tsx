import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import type { Day } from '#common/core/days.ts'
import { formatDate } from '#common/core/text/dates.ts'

interface DayNamesProps {
  days: readonly Day[]
  today: Day
  /** The one that a phone shows. */
  chosen: Day
  onChoose: (day: Day) => void
  isOff: (day: Day) => boolean
}

/** The days above their hours. On a phone people choose one of them. */
export function DayNames({ days, today, chosen, onChoose, isOff }: DayNamesProps) {
  const { language } = useLanguage()
  const calendar = useCalendarPeriods()
  const isPhone = usePhoneLayout()
  return (
    <div className="day-names">
      {days.map(day => (
        <button
          key={day}
          type="button"
          aria-label={calendar.longDate(day)}
          aria-current={day === today ? 'date' : undefined}
          aria-pressed={isPhone ? day === chosen : undefined}
          className={classNames(isOff(day) && 'is-off')}
          onClick={() => onChoose(day)}
        >
          <span>
            {isPhone
              ? formatDate(day, language, { weekday: 'narrow', calendar: calendar.calendar })
              : calendar.weekday(day)}
          </span>
          <b>{calendar.day(day)}</b>
        </button>
      ))}
    </div>
  )
}
