/*
 * Gives components a formatter for minutes of the day, with Persian digits where the language is
 * Persian.
 */
import { useCallback } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { DAY_MINUTES, timeAt } from '#client/ui/calendar/entryPlaces.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'

/** Writes minutes after midnight as "09:30". */
export function useClock() {
  const { language } = useLanguage()
  return useCallback(
    (minutes: number) => {
      // A stretch may end past midnight: 1500 wraps to 60, "01:00".
      const time = timeAt(minutes % DAY_MINUTES)
      return language === 'fa' ? toPersianDigits(time) : time
    },
    [language],
  )
}
