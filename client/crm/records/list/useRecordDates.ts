import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { addDays } from '#common/core/days.ts'

/** Days and moments in as little room as lists have, as the person wants to see them in the CRM. */
export function useRecordDates(today: string) {
  const { dateOnly, instant } = useCrmFormatters()
  const year = { year: 'numeric' } as const
  const partsOf = (isThisYear: boolean) => ({ day: 'numeric', month: 'short', ...(!isThisYear && year) }) as const
  return {
    day: (day: string) => dateOnly(day, partsOf(dateOnly(day, year) === dateOnly(today, year))),
    /** The time if it was today, else the day. */
    moment: (moment: string) =>
      moment.slice(0, 10) >= addDays(today, -1) && instant(moment, partsOf(false)) === dateOnly(today, partsOf(false))
        ? instant(moment, { timeStyle: 'short' })
        : instant(moment, partsOf(instant(moment, year) === dateOnly(today, year))),
  }
}
