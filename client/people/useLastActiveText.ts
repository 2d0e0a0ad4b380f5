import { useDates } from '#client/core/text/useDates.ts'
import { useShortDay } from '#client/core/text/useDayLabel.ts'
import { useText } from '#client/people/copy.ts'
import { addDays } from '#common/core/days.ts'

/** "Today at 09:30", "Yesterday at 18:05", "3 Dec". */
export function useLastActiveText() {
  const t = useText()
  const { formatDate, dayOf } = useDates()
  const shortDay = useShortDay()
  return (moment: string | null | undefined, now = new Date()) => {
    const date = new Date(moment ?? NaN)
    if (Number.isNaN(date.getTime())) return t('Not available')
    const day = dayOf(date)
    const today = dayOf(now)
    const time = formatDate(date, { hour: 'numeric', minute: '2-digit' })
    if (day === today) return t('Today at {0}', time)
    if (day === addDays(today, -1)) return t('Yesterday at {0}', time)
    return shortDay(day, today)
  }
}
