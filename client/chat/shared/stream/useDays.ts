import { useMemo } from 'react'
import { useText } from '#client/chat/copy.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { intlFormatterPool } from '#common/core/text/intlFormatterPool.ts'

/** The days of a conversation as the person lives them, and their names. */
export function useDays() {
  const t = useText()
  const { formatDate } = useDates()
  const timeZone = useTimeZone()
  return useMemo(() => {
    const swedish = intlFormatterPool.dateTimeFormatter('sv', { timeZone, dateStyle: 'short' }) // "2025-12-15"
    const dayOf = (at: string | number): Day => swedish.format(new Date(at))
    const yearOf = (day: Day) => formatDate(day, { year: 'numeric' }) // in their calendar
    return {
      dayOf,
      dayName: (at: string) => {
        const day = dayOf(at)
        const today = dayOf(Date.now())
        if (day === today) return t('Today')
        if (day === addDays(today, -1)) return t('Yesterday')
        const isThisYear = yearOf(day) === yearOf(today)
        return formatDate(day, isThisYear ? { weekday: 'long', day: 'numeric', month: 'long' } : { dateStyle: 'long' })
      },
    }
  }, [t, formatDate, timeZone])
}
