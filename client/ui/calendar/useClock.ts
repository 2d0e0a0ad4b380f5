import { useMemo } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { DAY_MINUTES } from '#client/ui/calendar/entryPlaces.ts'
import { formatDate } from '#common/core/text/dates.ts'

/** Writes minutes after midnight in as little room as a calendar has. */
export function useClock() {
  const { language } = useLanguage()
  return useMemo(() => {
    const write = (minutes: number, options: Intl.DateTimeFormatOptions) =>
      formatDate((minutes % DAY_MINUTES) * 60_000, language, { timeZone: 'UTC', ...options })
    const known = new Map<number, string>() // there are few, and hundreds of entries say them
    function time(minutes: number) {
      const text =
        known.get(minutes) ?? write(minutes, { hour: language === 'en' ? 'numeric' : '2-digit', minute: '2-digit' })
      known.set(minutes, text)
      return text
    }
    /** "9 AM" */
    const hour = (hour: number) => (language === 'en' ? write(hour * 60, { hour: 'numeric' }) : time(hour * 60))
    return {
      time,
      hour,
      /** "9 AM" and "9:30 AM" */
      brief: (minutes: number) => (minutes % 60 ? time(minutes) : hour(minutes / 60)),
      /** "9:30" and "10:30 AM": where both have the same half of the day, the second says it. */
      range(from: number, to: number): [start: string, end: string] {
        const [start, end] = [time(from), time(to)]
        const half = /\s[AP]M$/.exec(start)?.[0]
        return [half && end.endsWith(half) ? start.slice(0, -half.length) : start, end]
      },
    }
  }, [language])
}
