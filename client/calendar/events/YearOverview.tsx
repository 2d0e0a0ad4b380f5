import './year.css'
import { useText } from '#client/calendar/events/copy.ts'
import type { EventEntry } from '#client/calendar/events/toEntry.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** So many weeks every month shows, so that all stand in line. */
const DAYS = 42
const MOST_SAID = 9

interface YearOverviewProps {
  /** Any day of the year. */
  day: Day
  today: Day
  entries: readonly EventEntry[]
  onShowDay: (day: Day) => void
}

/** An event can last for centuries. */
function titlesBetween(first: Day, last: Day, entries: readonly EventEntry[]) {
  const titles = new Map<Day, string[]>()
  for (const { day, lastDay, event } of entries)
    for (let date = day < first ? first : day; event && date <= lastDay && date <= last; date = addDays(date, 1)) {
      const known = titles.get(date)
      if (known) known.push(event.title)
      else titles.set(date, [event.title])
    }
  return titles
}

/** The twelve months of a year, with how much there is on each day. */
export function YearOverview({ day, today, entries, onShowDay }: YearOverviewProps) {
  const t = useText()
  const { language } = useLanguage()
  const calendar = useCalendarPeriods()
  const months = calendar.yearMonths(day)
  const first = calendar.gridStart(months[0]!)
  const last = addDays(calendar.gridStart(months.at(-1)!), DAYS - 1)
  const titlesOn = titlesBetween(first, last, entries)
  return (
    <div className="year">
      {months.map(start => {
        const end = calendar.nextMonth(start)
        const first = calendar.gridStart(start)
        return (
          <section key={start} aria-label={calendar.monthYear(start)}>
            <h2>{calendar.month(start)}</h2>
            <div className="year-month">
              {calendar.weekdays.map(name => (
                <span key={name} aria-hidden>
                  {Array.from(name)[0]}
                </span>
              ))}
              {Array.from({ length: DAYS }, (_, at) => addDays(first, at)).map(date => {
                const titles = titlesOn.get(date) ?? []
                const isOutside = date < start || date >= end
                return (
                  <button
                    key={date}
                    type="button"
                    tabIndex={isOutside ? -1 : undefined}
                    aria-label={[
                      calendar.longDate(date),
                      titles.length && (titles.length === 1 ? t('1 event') : t('{0} events', titles.length)),
                    ]
                      .filter(Boolean)
                      .join(' · ')}
                    title={titles.length ? titles.join('\n') : calendar.fullDate(date)}
                    aria-current={date === today && !isOutside ? 'date' : undefined}
                    className={classNames(isOutside && 'is-outside')}
                    onClick={() => onShowDay(date)}
                  >
                    {calendar.day(date)}
                    {titles.length > 0 && !isOutside && (
                      <sup>{formatNumber(Math.min(titles.length, MOST_SAID), language)}</sup>
                    )}
                  </button>
                )
              })}
            </div>
          </section>
        )
      })}
    </div>
  )
}
