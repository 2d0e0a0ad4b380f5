import type { CalendarView } from '#client/calendar/events/CalendarHead.tsx'
import type { CalendarPeriods } from '#common/calendar/calendarPeriods.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { formatDate } from '#common/core/text/dates.ts'
import type { Language } from '#common/core/text/language.ts'

/** What a view shows around a day, what that is called, and where the next one lies. */
export function periodOf(view: CalendarView, day: Day, calendar: CalendarPeriods, language: Language) {
  const month = calendar.gridDays(day)
  const weekStart = calendar.weekStart(day)
  const week = Array.from({ length: 7 }, (_, at) => addDays(weekStart, at))
  /** The same days as the other calendar counts them. */
  const elsewhere = (first: Day, last: Day) => {
    const other = calendar.calendar === 'persian' ? 'gregory' : undefined
    if (!other) return ''
    const write = (date: Day, options: Intl.DateTimeFormatOptions) =>
      formatDate(date, language, { calendar: other, ...options })
    return `${write(first, { day: 'numeric', month: 'long' })} – ${write(last, { day: 'numeric', month: 'long', year: 'numeric' })}`
  }
  if (view === 'year') {
    const months = calendar.yearMonths(day)
    const [first, last] = [months[0]!, addDays(calendar.nextMonth(months[11]!), -1)]
    return {
      first,
      last,
      days: [first, last],
      title: calendar.year(day),
      eyebrow: elsewhere(first, last),
      step: (direction: 1 | -1) => calendar.shiftMonth(day, 12 * direction),
    }
  }
  // Weeks and days read what their month has: the next one is there already.
  const [first, last] = [month[0]!, month.at(-1)!]
  if (view === 'month') {
    const { start, end } = calendar.visibleMonth(day)
    return {
      first,
      last,
      days: month,
      title: calendar.monthYear(day),
      eyebrow: elsewhere(start, addDays(end, -1)),
      step: (direction: 1 | -1) => calendar.shiftMonth(day, direction),
    }
  }
  if (view === 'week')
    return {
      first,
      last,
      days: week,
      title: calendar.range(week[0]!, week[6]!),
      eyebrow: elsewhere(week[0]!, week[6]!),
      step: (direction: 1 | -1) => addDays(day, 7 * direction),
    }
  return {
    first,
    last,
    days: [day],
    title: calendar.longDate(day),
    eyebrow: elsewhere(day, day),
    step: (direction: 1 | -1) => addDays(day, direction),
  }
}
