/*
 * Draws a work calendar as a week: one row per weekday, with a bar for the working hours and the
 * same hours written beside it. A calendar in mode ALWAYS gets one sentence instead. The bar is
 * described to the stylesheet by two CSS variables, its start and its length, both as fractions of
 * a day.
 */
import '#client/crm/operations/operations.css'
import type { CSSProperties } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/operations/copy.ts'
import { useWeekdays } from '#client/crm/operations/useWeekdays.ts'
import type { WorkCalendar } from '#common/calendar/workTime.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'

/** Which part of the day has passed by then. */
const partOfDay = (time: string) => (Number(time.slice(0, 2)) + Number(time.slice(3)) / 60) / 24

/** In which hours of a week service time runs. */
export function ServiceHours({ calendar }: { calendar: WorkCalendar }) {
  const t = useText()
  const { language } = useLanguage()
  const weekdays = useWeekdays()
  if (calendar.mode === 'ALWAYS') return <p>{t('Open 24 hours every day')}</p>
  const digits = (time: string) => (language === 'fa' ? toPersianDigits(time) : time)
  return (
    <ul className="service-week">
      {weekdays.map(({ day, name }) => {
        // A weekday without an entry counts as closed and gets no bar. From 09:00 to 17:30 the bar
        // starts at 0.375 and is about 0.354 long. From 22:00 to 06:00 the end is not later than
        // the start, so the bar runs from about 0.917 to the end of the day, and the digits still
        // show both times.
        const hours = calendar.weekly.find(each => each.day === day)
        // Some work until after midnight.
        const end = hours && hours.end > hours.start ? partOfDay(hours.end) : 1
        return (
          <li key={day}>
            <span>{name}</span>
            <span className="service-week-day" aria-hidden>
              {hours && (
                <i
                  style={{ '--from': partOfDay(hours.start), '--long': end - partOfDay(hours.start) } as CSSProperties}
                />
              )}
            </span>
            {hours ? <bdi dir="ltr">{digits(`${hours.start}–${hours.end}`)}</bdi> : <span>{t('Closed')}</span>}
          </li>
        )
      })}
    </ul>
  )
}
