import type { CalendarView } from '#client/calendar/events/CalendarHead.tsx'
import { type CalendarPeriods, createCalendarPeriods } from '#common/calendar/calendarPeriods.ts'
import { addDays, type Day } from '#common/core/days.ts'
import type { Language } from '#common/core/text/language.ts'

/** So many days show where a week has no room. */
const FEW_DAYS = 3

interface Room {
  isPhone: boolean
  /** Seven days would be too narrow to read. */
  isNarrow: boolean
}

/** What a view shows around a day, what that is called, and where the next one lies. */
export function periodOf(
  view: CalendarView,
  day: Day,
  calendar: CalendarPeriods,
  language: Language,
  { isPhone, isNarrow }: Room,
) {
  const month = calendar.gridDays(day)
  const hasFewDays = isNarrow && !isPhone
  const firstOfWeek = hasFewDays ? addDays(day, -1) : calendar.weekStart(day)
  const week = Array.from({ length: hasFewDays ? FEW_DAYS : 7 }, (_, at) => addDays(firstOfWeek, at))
  /** The same days as the other calendar counts them. */
  const elsewhere = (first: Day, last: Day) =>
    calendar.calendar === 'persian' ? createCalendarPeriods(language, 'gregorian').range(first, last) : ''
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
      title: calendar.range(week[0]!, week.at(-1)!),
      eyebrow: elsewhere(week[0]!, week.at(-1)!),
      step: (direction: 1 | -1) => addDays(day, week.length * direction),
    }
  return {
    first,
    last,
    days: [day],
    title: isPhone ? calendar.fullDate(day) : calendar.longDate(day), // its weekday is chosen below
    eyebrow: elsewhere(day, day),
    step: (direction: 1 | -1) => addDays(day, direction),
  }
}
