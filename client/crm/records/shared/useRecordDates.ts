import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useCrmToday } from '#client/crm/foundation/shared/useCrmToday.ts'
import { daysBetween } from '#common/core/days.ts'

/** So many days from now, everybody knows which year is meant. */
const NEAR = 180

/** Days and moments in as little room as lists have, as the person wants to see them in the CRM. */
export function useRecordDates() {
  const today = useCrmToday()
  const dayLabel = useDayLabel()
  const { dateOnly, dayOf, instant } = useCrmFormatters()
  const year = { year: 'numeric' } as const
  const partsOf = (isNear: boolean) => ({ day: 'numeric', month: 'short', ...(!isNear && year) }) as const
  const day = (day: string) => dateOnly(day, partsOf(Math.abs(daysBetween(today, day)) < NEAR))
  return {
    day,
    /** "Yesterday", "Today" or "Tomorrow", and all others as they are. */
    dayName: (each: string) => (Math.abs(daysBetween(today, each)) < 2 ? dayLabel(each, today) : day(each)),
    /** The time if it was today, else the day. */
    moment: (moment: string) =>
      dayOf(moment) === today ? instant(moment, { timeStyle: 'short' }) : day(dayOf(moment)),
  }
}
