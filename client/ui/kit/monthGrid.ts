import { addDays, type Day } from '#common/core/days.ts'

export type CalendarSystem = 'gregorian' | 'jalali'

const dateOf = (day: Day) => new Date(`${day}T00:00Z`)

/** Writes days in a language and a calendar. */
export function dayFormat(language: string, system: CalendarSystem, options: Intl.DateTimeFormatOptions) {
  const calendar = system === 'jalali' ? 'persian' : 'gregory'
  const format = new Intl.DateTimeFormat(`${language}-u-ca-${calendar}`, { ...options, timeZone: 'UTC' })
  // English would add "AP" to a Persian year.
  return (day: Day) =>
    format
      .formatToParts(dateOf(day))
      .map(({ type, value }) => (type === 'era' ? '' : value))
      .join('')
      .trim()
}

const jalaliDayOfMonth = dayFormat('en', 'jalali', { day: 'numeric' })

export function monthStart(day: Day, system: CalendarSystem) {
  const dayOfMonth = system === 'jalali' ? Number(jalaliDayOfMonth(day)) : Number(day.slice(8))
  return addDays(day, 1 - dayOfMonth)
}

/** The first day of the month that lies so many months away. */
export function addMonths(day: Day, months: number, system: CalendarSystem) {
  let start = monthStart(day, system)
  for (let gone = 0; gone < Math.abs(months); gone++) start = monthStart(addDays(start, months > 0 ? 31 : -1), system)
  return start
}

/** Days since the week began: on Saturday in the Persian calendar, on Monday in the other. */
export const dayOfWeek = (day: Day, system: CalendarSystem) =>
  (dateOf(day).getUTCDay() + (system === 'jalali' ? 1 : 6)) % 7

/** The weeks that a month touches. Days of its neighbours are left out. */
export function monthWeeks(day: Day, system: CalendarSystem): (Day | null)[][] {
  const start = monthStart(day, system)
  const end = addMonths(start, 1, system)
  const weeks: (Day | null)[][] = []
  for (let first = addDays(start, -dayOfWeek(start, system)); first < end; first = addDays(first, 7))
    weeks.push([0, 1, 2, 3, 4, 5, 6].map(at => addDays(first, at)).map(at => (at >= start && at < end ? at : null)))
  return weeks
}
