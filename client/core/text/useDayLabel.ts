import { useClock } from '#client/core/text/clock.ts'
import { defineCopy } from '#client/core/text/defineCopy.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { daysBetween } from '#common/core/days.ts'

const { useText } = defineCopy({})

/** A day in as little room as tables have: "13 Dec", and with its year if that is not the year of today. */
export function useShortDay() {
  const { formatDate } = useDates()
  const yearOf = (day: string) => formatDate(day, { year: 'numeric' }) // in their calendar
  return (day: string, today: string) => {
    const year = yearOf(day) === yearOf(today) ? undefined : 'numeric'
    return formatDate(day, { day: 'numeric', month: 'short', year })
  }
}

/** How people speak of a day close by: "Yesterday", "Tomorrow", and "13 Dec" for all others. */
export function useDayLabel() {
  const t = useText()
  const { formatDate } = useDates()
  const shortDay = useShortDay()
  return (day: string, today: string, others?: Intl.DateTimeFormatOptions) => {
    const names = { [-1]: t('Yesterday'), 0: t('Today'), 1: t('Tomorrow') }
    return names[daysBetween(today, day) as 0] ?? (others ? formatDate(day, others) : shortDay(day, today))
  }
}

/** When something happened: the time if it was today, else the day. */
export function useMomentLabel() {
  const { formatDate, dayOf } = useDates()
  const dayLabel = useDayLabel()
  const today = useClock(() => dayOf(Date.now()))
  return (moment: string | null | undefined) => {
    const date = new Date(moment ?? NaN)
    if (Number.isNaN(date.getTime())) return ''
    const day = dayOf(date)
    return day === today ? formatDate(date, { timeStyle: 'short' }) : dayLabel(day, today)
  }
}
