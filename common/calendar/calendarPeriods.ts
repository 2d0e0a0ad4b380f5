import { addDays, type Day, daysBetween } from '#common/core/days.ts'
import { dateLocales, formatDate } from '#common/core/text/dates.ts'
import { intlFormatterPool } from '#common/core/text/intlFormatterPool.ts'
import type { Language } from '#common/core/text/language.ts'

export type CalendarSystem = 'gregorian' | 'jalali'

/** Year, month and day as a calendar counts them. Every calendar but the Persian one is the Gregorian. */
export function readDay(
  day: Day,
  calendar: 'persian' | 'gregory' | 'iso8601',
): [year: number, month: number, day: number] {
  if (calendar !== 'persian') return day.split('-').map(Number) as [number, number, number]
  const options = { year: 'numeric', month: 'numeric', day: 'numeric', timeZone: 'UTC' } as const
  const parts = intlFormatterPool.dateTimeFormatter('en-u-ca-persian', options).formatToParts(new Date(day))
  const read = (part: string) => Number(parts.find(({ type }) => type === part)?.value)
  return [read('year'), read('month'), read('day')]
}

/** The first day of a Persian year: one from the 19th to the 22nd of March. */
export function persianNewYear(year: number): Day {
  let day = `${String(year + 621).padStart(4, '0')}-03-19`
  while (readDay(day, 'persian')[0] < year) day = addDays(day, 1)
  return day
}

export type CalendarPeriods = ReturnType<typeof createCalendarPeriods>

/**
 * The months and weeks of a calendar, and how a language writes them. Screens take the kit of their workspace from
 * `useCalendarPeriods`.
 */
export function createCalendarPeriods(language: Language, system: CalendarSystem) {
  const calendar: 'persian' | 'gregory' = system === 'jalali' ? 'persian' : 'gregory'
  const weekStartsOn = system === 'jalali' ? 6 : 1 // 0 is Sunday
  const write = (options: Intl.DateTimeFormatOptions) => (day: Day) =>
    formatDate(day, language, { calendar, ...options })

  const monthStart = (day: Day) => addDays(day, 1 - readDay(day, calendar)[2])
  const nextMonth = (day: Day) => monthStart(addDays(monthStart(day), 32))
  function shiftMonth(day: Day, months: number) {
    let start = monthStart(day)
    for (let gone = 0; gone < Math.abs(months); gone++)
      start = months > 0 ? nextMonth(start) : monthStart(addDays(start, -1))
    return start
  }
  const weekStart = (day: Day) => addDays(day, -((new Date(day).getUTCDay() - weekStartsOn + 7) % 7))
  const gridStart = (day: Day) => weekStart(monthStart(day))
  const weekday = write({ weekday: 'short' })

  return {
    calendar,
    weekStartsOn,
    monthStart,
    nextMonth,
    /** The first day of the month that lies so many months away. */
    shiftMonth,
    weekStart,
    /** The first day of the first week that a month touches. */
    gridStart,
    /** All days of the weeks that a month touches. */
    gridDays(day: Day) {
      const [start, end] = [gridStart(day), addDays(weekStart(addDays(nextMonth(day), -1)), 7)]
      return Array.from({ length: daysBetween(start, end) }, (_, at) => addDays(start, at))
    },
    /** The first days of the twelve months of the year. */
    yearMonths(day: Day) {
      const first = shiftMonth(day, 1 - readDay(day, calendar)[1])
      return Array.from({ length: 12 }, (_, month) => shiftMonth(first, month))
    },
    /** A month from its first day to that of the next. */
    visibleMonth: (day: Day) => ({ start: monthStart(day), end: nextMonth(day) }),

    /** The names of the seven days, from the one on which weeks begin. The seventh of January 2024 was a Sunday. */
    weekdays: Array.from({ length: 7 }, (_, at) => weekday(addDays('2024-01-07', weekStartsOn + at))),
    weekday,
    day: write({ day: 'numeric' }),
    year: write({ year: 'numeric' }),
    month: write({ month: 'long' }),
    monthYear: write({ year: 'numeric', month: 'long' }),
    shortDate: write({ month: 'short', day: 'numeric' }),
    fullDate: write({ year: 'numeric', month: 'long', day: 'numeric' }),
    longDate: write({ weekday: 'long', year: 'numeric', month: 'long', day: 'numeric' }),
    /** "22 – 28 Dec 2025" */
    range(first: Day, last: Day) {
      const options = { calendar, year: 'numeric', month: 'short', day: 'numeric', timeZone: 'UTC' } as const
      const format = intlFormatterPool.dateTimeFormatter(dateLocales[language], options)
      const text = format.formatRange(new Date(first), new Date(last))
      return text.replace(/^AP | AP$/, '') // nobody reads that era
    },
  }
}
