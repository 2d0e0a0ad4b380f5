import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { addDays, daysBetween } from '#common/core/days.ts'

/** So many days from now, everybody knows which year is meant. */
const NEAR = 180

/** Days and moments in as little room as lists have, as the person wants to see them in the CRM. */
export function useRecordDates(today: string) {
  const { dateOnly, instant } = useCrmFormatters()
  const year = { year: 'numeric' } as const
  const partsOf = (isNear: boolean) => ({ day: 'numeric', month: 'short', ...(!isNear && year) }) as const
  return {
    day: (day: string) => dateOnly(day, partsOf(Math.abs(daysBetween(today, day)) < NEAR)),
    /** The time if it was today, else the day. */
    moment: (moment: string) =>
      moment.slice(0, 10) >= addDays(today, -1) && instant(moment, partsOf(false)) === dateOnly(today, partsOf(false))
        ? instant(moment, { timeStyle: 'short' })
        : instant(moment, partsOf(Math.abs(daysBetween(today, moment.slice(0, 10))) < NEAR)),
  }
}
