import { useLanguage } from '#client/core/text/useLanguage.ts'
import { formatDate } from '#common/core/text/dates.ts'

/** From Monday, which is 1, to Sunday. */
export function useWeekdays() {
  const { language } = useLanguage()
  // The first of January 2024 was a Monday.
  return [1, 2, 3, 4, 5, 6, 7].map(day => ({
    day,
    name: formatDate(`2024-01-0${day}`, language, { weekday: 'long' }),
  }))
}
